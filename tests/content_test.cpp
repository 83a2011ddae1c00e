// Everything in content/ keeps its rules, and so do the sources: tools/check.mjs knows them.
#include <gtest/gtest.h>

#include "support/programs.h"

TEST(Content, KeepsItsRules) {
    const auto [exitCode, problems] = RunProgram({"node", ProjectFolder() / "tools/check.mjs", BuildFolder()});
    EXPECT_EQ(exitCode, 0) << problems;
}
