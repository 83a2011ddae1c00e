// Everything in content/ keeps its rules, and so do the sources: tools/check.mjs knows them.
#include <gtest/gtest.h>

#include <cstdio>
#include <filesystem>

TEST(Content, KeepsItsRules) {
    const auto root = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path();
    FILE* check = popen(("cd '" + root.string() + "' && node tools/check.mjs 2>&1").c_str(), "r");
    std::string problems;
    char part[4096];
    while (const size_t size = std::fread(part, 1, sizeof part, check)) problems.append(part, size);
    EXPECT_EQ(pclose(check), 0) << problems;
}
