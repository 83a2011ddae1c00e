// Every script in tests/flows is a test: the whole program plays it.
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>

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

class Flows : public testing::TestWithParam<fs::path> {};

TEST_P(Flows, Play) {
    FILE* run = popen(("'" + (Programs / "drive").string() + "' '" + GetParam().string() + "' 2>&1").c_str(), "r");
    ASSERT_TRUE(run);
    std::string output;
    char part[4096];
    while (const size_t size = std::fread(part, 1, sizeof part, run)) output.append(part, size);
    EXPECT_EQ(pclose(run), 0) << output;
}

INSTANTIATE_TEST_SUITE_P(All, Flows, testing::ValuesIn(FindScripts()), [](const auto& info) {
    std::string name = info.param.stem();
    std::ranges::replace_if(
        name, [](char c) { return !std::isalnum(c); }, '_');
    return name;
});

}  // namespace
