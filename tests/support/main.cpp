// A log line of level error fails the test in which it comes, unless the test expects it (see expect_log.h).
#include <gtest/gtest.h>

#include "core/game_theme.h"
#include "engine/assets/assets.h"
#include "engine/graphics/picture_parts.h"
#include "engine/io/thread_pool.h"
#include "engine/scene/world.h"
#include "support/expect_log.h"
#include "support/temp_folder.h"

namespace {

class LogWatch : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { ForgetLog(); }
    void OnTestEnd(const testing::TestInfo&) override {
        for (const std::string& line : TakeErrors()) ADD_FAILURE() << "error in the log: " << line;
        FinishBackground();  // what the test has left behind must not end in the next one
        World::Reset();
        Assets::ReleaseAll();
        Pictures::ForgetRenderer();
    }
};

}  // namespace

int main(int count, char** words) {
    testing::InitGoogleTest(&count, words);
    const TempFolder folder;  // for tests that save something by the way
    CurrentTheme = GameTheme();
    WatchLog();
    testing::UnitTest::GetInstance()->listeners().Append(new LogWatch);
    return RUN_ALL_TESTS();
}
