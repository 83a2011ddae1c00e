// Fixture for tests of saved player data.
#pragma once
#include <gtest/gtest.h>

#include "core/singleton.h"
#include "engine/io/file_writer.h"
#include "engine/time/clocks.h"
#include "foundation/cache.h"
#include "foundation/saves/data_manager.h"
#include "support/expect_log.h"
#include "support/temp_folder.h"

// A new player with an empty save folder and a frozen clock. Restart() simulates quitting and starting again.
class PlayerTest : public testing::Test {
protected:
    PlayerTest() {
        auto stepped = std::make_unique<SteppedClock>();
        clock = stepped.get();
        SetDeviceClock(std::move(stepped));
        Start(true);
    }
    ~PlayerTest() override {
        FreeSingletons();
        Cache = {};
        SetDeviceClock(MakeSystemClock());
    }
    void Restart() {
        SaveWriter().Finish();
        FreeSingletons();
        Start(false);
    }
    std::string SavedFile(const std::string& name) const { return ProgramFolders().documents + "/" + name; }

    const TempFolder folder;
    SteppedClock* clock;

private:
    static void Start(bool isFirstOpen) {
        Cache = {};
        Cache.IsFirstOpen = isFirstOpen;
        DataManager::Instance().Init();
    }
};
