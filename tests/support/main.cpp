// The tests' main. A logged error fails its test unless the test expects it (see expect_log.h).
#include <gtest/gtest.h>

#include <cstdlib>

#include "core/game_theme.h"
#include "engine/assets/assets.h"
#include "engine/graphics/picture_cache.h"
#include "engine/io/file_writer.h"
#include "engine/io/thread_pool.h"
#include "engine/scene/world.h"
#include "support/expect_log.h"
#include "support/temp_folder.h"

namespace {

class LogWatch : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { ForgetLog(); }
    void OnTestEnd(const testing::TestInfo&) override {
        for (const std::string& line : TakeErrors()) ADD_FAILURE() << "error in the log: " << line;
        FinishBackground();  // leftover tasks must not finish during the next test
        World::Reset();
        SaveWriter().Finish();  // nor may its saves: the next test may simulate a full disk
        Assets::ReleaseAll();
        PictureCache::Get().ForgetRenderer();
    }
};

}  // namespace

int main(int count, char** arguments) {
    testing::InitGoogleTest(&count, arguments);
    const TempFolder folder;                   // for tests that save as a side effect
    setenv("TMPDIR", folder.path.c_str(), 1);  // several test programs run at once, and must not share files
    CurrentTheme = GameTheme();
    WatchLog();
    testing::UnitTest::GetInstance()->listeners().Append(new LogWatch);
    return RUN_ALL_TESTS();
}
