#include "level/run/game_data_mgr.h"

#include "board/board_hosts.h"
#include "foundation/neighbours.h"
#include "foundation/saves/setting_data.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "inventory/prop_module.h"
#include "shooting/born_box_mgr.h"
#include "support/player_test.h"

namespace {

class LevelRun : public PlayerTest {
protected:
    static GameDataMgr& run() { return GameDataMgr::Instance(); }
    static void BallsLeft(int count) { BornBoxMgr::Instance().InitBalls(std::vector<int>(size_t(count), 1)); }
};

TEST_F(LevelRun, CountsAsLostUntilItIsWon) {
    User().Level = 23;
    User().ContinuousWin = 3;
    User().ContinuousFail = 2;
    for (const PropID item : {PropID::ThreeBallBooster, PropID::FiveMovesBooster, PropID::EnergyBooster}) {
        Inventory().Add(item, 2);
    }
    Inventory().Add(PropID::InfiniteEnergy, 600);
    Inventory().Add(PropID::Moves, 4);
    ASSERT_TRUE(run().ReadyGame(23, {PropID::ThreeBallBooster, PropID::FiveMovesBooster, PropID::InfiniteEnergy},
                                PropID::FiveMovesBooster));
    EXPECT_EQ(User().GetEnergy(), 5);
    run().OnPlay();
    run().OnPlay();
    EXPECT_EQ(User().GetEnergy(), 4);
    EXPECT_EQ(User().ContinuousFail, 3);
    EXPECT_EQ(User().ContinuousWin, 0);
    EXPECT_EQ(Inventory().GetPropNum(PropID::ThreeBallBooster), 1);
    EXPECT_EQ(Inventory().GetPropNum(PropID::FiveMovesBooster), 2);  // the reward of an ad
    EXPECT_GT(Inventory().GetInfiniteItemTime(PropID::InfiniteEnergy), 0);
    EXPECT_EQ(Cache.ReturnMoves, 4);
    EXPECT_EQ(Inventory().GetPropNum(PropID::Moves), 3);

    const int gold = Inventory().GetPropNum(PropID::Gold);
    BallsLeft(12);
    Host().GameOver();
    Host().GameOver();
    const int base = ConfigMgr::GetAdditionalValue(ConfigMgr::Instance().GetLevelHard());
    EXPECT_EQ(run().RewardGoldNum, 12 + base);
    EXPECT_EQ(Inventory().GetPropNum(PropID::Gold), gold + 12 + base);
    EXPECT_EQ(Inventory().GetPropNum(PropID::Star), 1);
    EXPECT_EQ(User().GetEnergy(), 5);
    EXPECT_EQ(User().ContinuousFail, 0);
    EXPECT_EQ(User().ContinuousWin, 4);
    EXPECT_TRUE(run().IsGameBack);
    Restart();
    EXPECT_EQ(User().Level, 24);
    EXPECT_EQ(Inventory().GetPropNum(PropID::Star), 1);
}

TEST_F(LevelRun, BeginsWithoutTheGiftsOfTheLastOne) {
    Cache.ReturnMoves = 4;
    Cache.IsMagicBoxRainBall = true;
    ASSERT_TRUE(run().ReadyGame(23));
    EXPECT_EQ(Cache.ReturnMoves, 0);
    EXPECT_FALSE(Cache.IsMagicBoxRainBall);
}

TEST_F(LevelRun, ALevelThatCannotBeReadIsRefused) {
    EXPECT_FALSE(run().ReadyGame(5000));
    EXPECT_TRUE(Logged("LoadLevelReadyGame Fail:5000"));
    EXPECT_FALSE(run().IsReady);
}

TEST_F(LevelRun, TheLevelThatExplainsBoostersGivesThem) {
    User().Level = 12;
    ASSERT_TRUE(run().ReadyGame(12, {PropID::ThreeBallBooster}));
    run().OnPlay();
    run().GameOver(true);
    EXPECT_EQ(Inventory().GetPropNum(PropID::ThreeBallBooster), 3);
    EXPECT_EQ(Inventory().GetPropNum(PropID::RocketGun), 0);
}

TEST_F(LevelRun, PlayersKeepTheirRuleForGold) {
    const struct {
        int build;
        bool isOld;
        int balls, gold;
    } Cases[] = {{1090, false, 12, 12}, {1090, true, 4, 12},  {1090, true, 10, 24}, {1090, true, 12, 26},
                 {1031, false, 4, 16},  {1031, false, 9, 31}, {1031, true, 12, 37}, {1031, false, 21, 54}};
    ASSERT_TRUE(run().ReadyGame(1));
    const int base = run().CalcWinBaseGold();
    for (const auto& test : Cases) {
        Setting().AdsAppCode = test.build;
        User().CompatibleData.OldGameGoldGet = test.isOld;
        BallsLeft(test.balls);
        EXPECT_EQ(run().CalcWinGold() - base, test.gold) << test.build << " " << test.balls;
    }
}

TEST_F(LevelRun, MoreBallsCostMoreEachTimeUpToTheLastPrice) {
    const std::span<const int> costs = GlobalConf::GetArray(GlobalConfig::BuyMovesCost);
    run().BuyMoveNum = 1;
    EXPECT_EQ(run().GetBuyMoveCost(), costs[1]);
    run().BuyMoveNum = 99;
    EXPECT_EQ(run().GetBuyMoveCost(), costs.back());
}

TEST_F(LevelRun, TheTreasureRoomPaysInItsOwnWay) {
    Neighbours::isInGarden = [] { return true; };
    User().Level = 30;
    ASSERT_TRUE(run().ReadyGame(7));
    run().OnPlay();
    run().GameOver(true);
    EXPECT_EQ(Inventory().GetPropNum(PropID::Star), 0);
    EXPECT_EQ(User().Level, 30);
    EXPECT_EQ(run().Report.LevelType, TALevelType::Treasure);
}

}  // namespace
