#include <map>

#include "events/video_machines/gacha_prize.h"
#include "events/video_machines/turntable_prize.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "inventory/prop_module.h"
#include "services/ads/ads_module.h"
#include "support/player_test.h"

namespace {

using enum PropID;

using MachinePrizes = PlayerTest;

TEST_F(MachinePrizes, WheelOddsDependOnLevelAndSpin) {
    using Prize = std::tuple<PropID, int, int>;  // item, amount, slot
    constexpr int Draws = 20000;
    const struct {
        int progress, level;
        std::map<Prize, double> shares;
    } cases[] = {
        {3, 11, {{{Gold, 30, 2}, .125}, {{Gold, 50, 5}, .375}, {{Life, 1, 6}, .125}, {{InfiniteLife, 900, 3}, .375}}},
        {8,
         12,
         {{{Gold, 30, 2}, .05},
          {{Gold, 50, 5}, .15},
          {{Life, 1, 6}, .05},
          {{InfiniteLife, 900, 3}, .15},
          {{InfiniteFiveMoves, 900, 1}, .2},
          {{InfiniteThreeBall, 900, 4}, .2},
          {{InfiniteEnergy, 900, 7}, .2}}},
        {4, 11, {{{Gold, 200, 8}, .5}, {{InfiniteLife, 1800, 8}, .5}}},
        {9,
         19,
         {{{Gold, 200, 8}, 1 / 3.},
          {{InfiniteLife, 1800, 8}, 1 / 3.},
          {{FiveMovesBooster, 2, 8}, 1 / 9.},
          {{ThreeBallBooster, 2, 8}, 1 / 9.},
          {{EnergyBooster, 2, 8}, 1 / 9.}}},
        {4,
         20,
         {{{Gold, 200, 8}, .3},
          {{InfiniteLife, 1800, 8}, .3},
          {{FiveMovesBooster, 2, 8}, .1},
          {{ThreeBallBooster, 2, 8}, .1},
          {{EnergyBooster, 2, 8}, .1},
          {{RocketGun, 1, 8}, .05},
          {{RainbowBall, 1, 8}, .05}}},
    };
    for (const auto& [progress, level, shares] : cases) {
        std::map<Prize, int> drawn;
        for (int i = 0; i < Draws; i++) {
            const TurntablePrize prize = Turntable::GetRandomID(progress, level);
            drawn[{prize.id, prize.num, prize.slot}]++;
        }
        EXPECT_EQ(drawn.size(), shares.size()) << progress << ", " << level;
        for (const auto& [prize, share] : shares) EXPECT_NEAR(drawn[prize] / double(Draws), share, 0.02);
    }
}

TEST_F(MachinePrizes, WheelGivesAGiftAfterFiveSpins) {
    for (int spin = 1; spin <= 5; spin++) {
        EXPECT_FALSE(Ads().IsTurnGiftDue());
        Ads().Count(FreeVideo::Turntable);
    }
    clock->Advance(86400);
    Restart();  // it waits
    ASSERT_TRUE(Ads().IsTurnGiftDue());
    const int gold = Inventory().GetPropNum(Gold), boosters = Inventory().GetPropNum(ThreeBallBooster);
    Turntable::GetReward();
    EXPECT_EQ(Inventory().GetPropNum(Gold), gold + 100);
    EXPECT_EQ(Inventory().GetPropNum(ThreeBallBooster), boosters + 1);
    EXPECT_EQ(User().GetInfiniteTime(), 900);
    EXPECT_FALSE(Ads().IsTurnGiftDue());
    EXPECT_EQ(Ads().TurnProgress, 0);
}

TEST_F(MachinePrizes, EveryFourthCapsuleIsDoubled) {
    const std::span<const int> table = GlobalConf::GetArray(GlobalConfig::GachaRewards);
    for (const int factor : {1, 1, 1, 2, 1}) {
        const int before = Inventory().GetPropNum(AttireCoin);
        const GachaPrize prize = Gacha::RandomRewards();
        EXPECT_EQ(prize.num, factor * table[size_t(prize.index) * 2 + 1]);
        EXPECT_EQ(prize.isDouble, factor == 2);
        EXPECT_EQ(Inventory().GetPropNum(AttireCoin), before + prize.num);
        EXPECT_EQ(Ads().NeedToClearDoubleGacha, factor == 2);
        if (factor == 2) Ads().ClearDoubleGacha();  // when the player has collected it
    }
}

TEST_F(MachinePrizes, ACapsuleIsEmptyWhenItsTableIsMissing) {
    ProgramFolders().assets = folder / "assets";
    WriteFile(folder / "assets/Config/GlobalConf.json", "{}");
    EXPECT_EQ(Gacha::RandomRewards().num, 0);
    EXPECT_TRUE(Logged("RandomByArray weight empty!!"));
    EXPECT_TRUE(Logged("the capsule machine has no prize 0"));
}

}  // namespace
