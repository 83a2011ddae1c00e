// Runs tools/check.mjs, the lint for content/ and the sources.
#include <gtest/gtest.h>

#include <iostream>

#include "support/programs.h"

TEST(Content, KeepsItsRules) {
    const auto [exitCode, output] = RunProgram({"node", ProjectFolder() / "tools/check.mjs", BuildFolder()});
    std::cout << output;  // ./test shows what was skipped, and all of it if this test fails
    EXPECT_EQ(exitCode, 0);
}
