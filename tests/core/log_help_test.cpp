#include "core/log_help.h"

#include <gtest/gtest.h>

#include "support/expect_log.h"

namespace {

TEST(LogHelp, FiltersAllButErrorsByLevelAndLabel) {
    using namespace LogHelp;
    LogDebug(LogLabel::System, "LoadFont {}", "PoetsenOne");
    EXPECT_TRUE(Logged("System, [D]: LoadFont PoetsenOne"));
    LogWarning(LogLabel::Game, "quiet");
    LogDebug(LogLabel::TA, "quiet");
    LogError(LogLabel::Game, "loud");
    EXPECT_TRUE(Logged("Game, [E]: loud"));

    OnlyAddLogSet(LogLabel::Collect);
    LogWarning(LogLabel::System, "quiet");
    LogWarning(LogLabel::Collect, "row");
    EXPECT_TRUE(Logged("Collect, [W]: row"));
    InitLogSet();
    CloseLog();
    LogWarning(LogLabel::System, "quiet");
    OpenLog(LogLevel::Debug);
    EXPECT_FALSE(Logged("quiet"));
}

}  // namespace
