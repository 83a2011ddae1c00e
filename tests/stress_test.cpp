// A short run of each tool in tools/stress, with fixed seeds and all events switched on.
#include <gtest/gtest.h>

#include "support/programs.h"

namespace {

struct StressRun {
    const char *name, *tool;
    std::vector<std::string> options;
};
void PrintTo(const StressRun& run, std::ostream* out) {
    *out << run.name;
}

void ExpectClean(const char* tool, std::vector<std::string> arguments) {
    arguments.insert(arguments.begin(), {"python3", "-B", ProjectFolder() / "tools/stress" / tool});
    const auto [exitCode, output] = RunProgram(arguments);
    EXPECT_EQ(exitCode, 0) << output;
}

class Stress : public testing::TestWithParam<StressRun> {};

TEST_P(Stress, FindsNothing) {
    constexpr char NoTimeLimit[] = "1e9";
    std::vector<std::string> arguments = {BuildFolder() / "drive", NoTimeLimit, "--out",
                                          BuildFolder() / "failures" / GetParam().name};
    arguments.insert(arguments.end(), GetParam().options.begin(), GetParam().options.end());
    ExpectClean(GetParam().tool, arguments);
}

INSTANTIATE_TEST_SUITE_P(Short, Stress,
                         testing::Values(StressRun{"monkey", "monkey.py", {"--runs", "16"}},
                                         StressRun{"damage", "damage.py", {"--runs", "16", "--players", "5"}},
                                         StressRun{"boards", "boards.py", {"--runs", "8"}},
                                         StressRun{"wild_boards", "boards.py", {"--runs", "8", "--wild", "1"}},
                                         StressRun{
                                             "transitions",
                                             "transitions.py",
                                             {"--runs", "20", ProjectFolder() / "tools/stress/starts/room.drive"}},
                                         StressRun{"kills", "kills.py", {"--runs", "4"}},
                                         StressRun{"life", "life.py", {"--runs", "2", "--levels", "40"}}),
                         [](const auto& info) { return info.param.name; });

TEST(Surroundings, NeverCrashOrHangTheProgram) {
    ExpectClean("surroundings.py", {BuildFolder() / "teacup", "0.7"});
}

}  // namespace
