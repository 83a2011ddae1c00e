// Runs tools/check.mjs, the lint for content/ and the sources.
#include <gtest/gtest.h>

#include "support/programs.h"

TEST(Content, KeepsItsRules) {
    const auto [exitCode, problems] = RunProgram({"node", ProjectFolder() / "tools/check.mjs", BuildFolder()});
    EXPECT_EQ(exitCode, 0) << problems;
}
