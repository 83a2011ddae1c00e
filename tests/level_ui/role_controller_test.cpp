#include "level_ui/role_controller.h"

#include <gtest/gtest.h>

#include "foundation/tables/game_modes.h"

namespace {

TEST(Girl, ReactsToWhatHappenedInARound) {
    using enum GameType;
    using enum RoleActType;
    const struct {
        GameType mode;
        GameStatistics round;
        RoleActType action;
    } Cases[] = {
        {SavePet, {.NormalWipeNum = 15}, Cheer},
        {SavePet, {.NormalWipeNum = 3}, Like},
        {SavePet, {.DropNum = 2, .NormalWipeNum = 2}, None},
        {SavePet, {.DropNum = 3}, Like},
        {SavePet, {.DropNum = 15}, Cheer},
        {SavePet, {}, Surprise},
        {RotateMap, {.NormalWipeNum = 3, .AddProgress = true}, Cheer},
        {Upwards, {.DropNum = 15, .FlyLine = 4}, Like},
        {Upwards, {.FlyLine = 5}, Cheer},
        {ChaseBoss, {}, None},
        {ChaseBoss, {.DropNum = 15, .BassProgress = true}, Like},
        {ChaseBoss, {.BossUseSkill = true}, Surprise},
    };
    for (const auto& test : Cases) EXPECT_EQ(GetRoleActType(test.round, test.mode), test.action) << &test - Cases;
}

}  // namespace
