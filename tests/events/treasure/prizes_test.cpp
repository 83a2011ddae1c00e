#include <map>

#include "events/treasure/gacha/gacha_prize.h"
#include "events/treasure/wheel/turntable_prize.h"
#include "foundation/config_mgr.h"
#include "foundation/global_conf.h"
#include "foundation/global_config.h"
#include "foundation/user_module.h"
#include "rewards/prop_module.h"
#include "services/ads_module.h"
#include "support/player_test.h"

namespace {

using enum PropID;

class MachinePrizes : public PlayerTest {
protected:
    PropModule& items() { return DataManager::Get<PropModule>(); }
    AdsModule& ads() { return DataManager::Get<AdsModule>(); }
};

TEST_F(MachinePrizes, OfTheWheelGoByLevelAndSpin) {
    constexpr int Draws = 20000;
    const struct {
        int progress, level;
        std::map<std::pair<PropID, int>, double> shares;
    } cases[] = {
        {3, 11, {{{Gold, 30}, .125}, {{Gold, 50}, .375}, {{Life, 1}, .125}, {{InfiniteLife, 900}, .375}}},
        {8,
         12,
         {{{Gold, 30}, .05},
          {{Gold, 50}, .15},
          {{Life, 1}, .05},
          {{InfiniteLife, 900}, .15},
          {{InfiniteFiveMoves, 900}, .2},
          {{InfiniteThreeBall, 900}, .2},
          {{InfiniteEnergy, 900}, .2}}},
        {4, 11, {{{Gold, 200}, .5}, {{InfiniteLife, 1800}, .5}}},
        {9,
         19,
         {{{Gold, 200}, 1 / 3.},
          {{InfiniteLife, 1800}, 1 / 3.},
          {{FiveMovesBooster, 2}, 1 / 9.},
          {{ThreeBallBooster, 2}, 1 / 9.},
          {{EnergyBooster, 2}, 1 / 9.}}},
        {4,
         20,
         {{{Gold, 200}, .3},
          {{InfiniteLife, 1800}, .3},
          {{FiveMovesBooster, 2}, .1},
          {{ThreeBallBooster, 2}, .1},
          {{EnergyBooster, 2}, .1},
          {{RocketGun, 1}, .05},
          {{RainbowBall, 1}, .05}}},
    };
    for (const auto& [progress, level, shares] : cases) {
        std::map<std::pair<PropID, int>, int> drawn;
        for (int i = 0; i < Draws; i++) {
            const TurntablePrize prize = DrawTurntablePrize(progress, level);
            drawn[{prize.id, prize.num}]++;
            EXPECT_EQ(prize.slot == TurntablePrize::SuperSlot, progress % 5 == 4);
        }
        EXPECT_EQ(drawn.size(), shares.size()) << progress << ", " << level;
        for (const auto& [prize, share] : shares) EXPECT_NEAR(drawn[prize] / double(Draws), share, 0.02);
    }
}

TEST_F(MachinePrizes, OfTheWheelIncludeAGiftForFiveSpins) {
    for (int spin = 1; spin <= 5; spin++) {
        EXPECT_FALSE(ads().IsTurnGiftDue());
        ads().Count(FreeVideo::Turntable);
    }
    clock->Advance(86400);
    Restart();  // it waits
    ASSERT_TRUE(ads().IsTurnGiftDue());
    const int gold = items().GetPropNum(Gold), boosters = items().GetPropNum(ThreeBallBooster);
    ClaimTurntableGift();
    EXPECT_EQ(items().GetPropNum(Gold), gold + 100);
    EXPECT_EQ(items().GetPropNum(ThreeBallBooster), boosters + 1);
    EXPECT_EQ(DataManager::Get<UserModule>().GetInfiniteTime(), 900);
    EXPECT_FALSE(ads().IsTurnGiftDue());
    EXPECT_EQ(ads().TurnProgress, 0);
}

TEST_F(MachinePrizes, OfCapsulesAreDoubleEachFourthTime) {
    const std::vector<int>& table = *GlobalConf::GetArray(GlobalConfig::GachaRewards);
    for (const int factor : {1, 1, 1, 2, 1}) {
        const int before = items().GetPropNum(AttireCoin);
        const GachaPrize prize = PullGacha();
        EXPECT_EQ(prize.num, factor * table[size_t(prize.place) * 2 + 1]);
        EXPECT_EQ(prize.isDouble, factor == 2);
        EXPECT_EQ(items().GetPropNum(AttireCoin), before + prize.num);
        EXPECT_EQ(ads().NeedToClearDoubleGacha, factor == 2);
        if (factor == 2) ads().ClearDoubleGacha();  // when the player has collected it
    }
}

}  // namespace
