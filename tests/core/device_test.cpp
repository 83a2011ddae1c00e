#include "core/device.h"

#include <gtest/gtest.h>

#include "core/platform_facts.h"
#include "core/singleton.h"
#include "engine/platform/settings.h"

namespace {

class DeviceTest : public testing::Test {
    void SetUp() override { FreeSingletons(); }
    void TearDown() override {
        Platform() = {};
        StoredSettings().Delete("playerOffset");
        FreeSingletons();
    }
};

TEST_F(DeviceTest, IsLowEndByMemoryAndTextures) {
    struct Case {
        int memory;
        bool textures, superLow, low, moves;
    };
    for (const Case& c : std::initializer_list<Case>{{999, true, true, true, false},
                                                     {2000, true, false, true, false},
                                                     {2001, true, false, false, false},
                                                     {5999, false, false, true, false},
                                                     {6000, false, false, false, true}}) {
        Platform().memory = c.memory;
        Platform().compressedTextures = c.textures;
        EXPECT_EQ(Device::IsSuperLow(), c.superLow) << c.memory;
        EXPECT_EQ(Device::ISLow(), c.low) << c.memory;
        EXPECT_EQ(Device::IsMoveBottom(), c.moves) << c.memory;
    }
}

TEST_F(DeviceTest, KnowsLongAndWideScreensAndKeepsTheCutOut) {
    EXPECT_FALSE(Device::ISWideScreen() || Device::IsGameLongScreen());
    Platform().screenHeight = 2400;
    EXPECT_FALSE(Device::IsGameLongScreen());  // decided before
    FreeSingletons();
    EXPECT_TRUE(Device::IsGameLongScreen());

    Platform().safeTop = 200;
    EXPECT_EQ(Device::GetSafeOffset(), 200);
    Platform().safeTop = 80;
    EXPECT_EQ(Device::GetSafeOffset(), 200);
    FreeSingletons();
    EXPECT_FALSE(Device::IsGameLongScreen());  // 2400 - 444 pixels are left

    Platform().screenWidth = 1536, Platform().screenHeight = 2048;
    EXPECT_TRUE(Device::ISWideScreen());
}

}  // namespace
