// Every script in tests/flows is a test: the whole program plays it.
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>

#include "support/temp_folder.h"

namespace {

namespace fs = std::filesystem;

const fs::path Programs = fs::read_symlink("/proc/self/exe").parent_path();

std::vector<fs::path> FindScripts() {
    std::vector<fs::path> scripts;
    for (const auto& entry : fs::directory_iterator(Programs.parent_path() / "tests/flows")) {
        if (entry.path().extension() == ".drive") scripts.push_back(entry.path());
    }
    std::ranges::sort(scripts);
    return scripts;
}

struct Run {
    bool isWell;
    std::string output;
};
Run Play(const fs::path& script) {
    FILE* run = popen(("'" + (Programs / "drive").string() + "' '" + script.string() + "' 2>&1").c_str(), "r");
    std::string output;
    char part[4096];
    while (const size_t size = std::fread(part, 1, sizeof part, run)) output.append(part, size);
    return {pclose(run) == 0, output};
}

class Flows : public testing::TestWithParam<fs::path> {};

TEST_P(Flows, Play) {
    const auto [isWell, output] = Play(GetParam());
    EXPECT_TRUE(isWell) << output;
}

INSTANTIATE_TEST_SUITE_P(All, Flows, testing::ValuesIn(FindScripts()), [](const auto& info) {
    std::string name = info.param.stem();
    std::ranges::replace_if(
        name, [](char c) { return !std::isalnum(c); }, '_');
    return name;
});

TEST(Driver, StopsAtTheFirstThingThatIsNotSo) {
    const TempFolder folder;
    const std::pair<const char*, const char*> cases[] = {
        {"wait 1", "hasn't been started"},
        {"start\nopen PopView/NameView\nexpect hidden NameView/Title\nwait x", ":3: expect hidden NameView/Title"},
        {"start\nopen PopView/NameView\ntap SaveBtn", "SaveBtn can't be tapped: it is switched off"},
        {"start\nopen Scene/LevelEditor\nswitch EditorPanel on\ntap SpriteBtn", "EditorPanel covers it"},
        {"start\nopen Scene/Choice\ntap ABtestGroup\ntap \"InputName\"\ntype \"x\"\nuntil text InputName/Text y 0.1",
         "after 0.1 seconds InputName/Text says \"x\""},
        {"jump", "jump is unknown"},
    };
    for (const auto& [script, reason] : cases) {
        WriteFile(folder / "script.drive", script);
        const auto [isWell, output] = Play(folder / "script.drive");
        EXPECT_FALSE(isWell);
        EXPECT_NE(output.find(reason), output.npos) << output;
    }
}

}  // namespace
