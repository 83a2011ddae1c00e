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
    static PropModule& props() { return DataManager::Get<PropModule>(); }
    static UserModule& user() { return DataManager::Get<UserModule>(); }
    static void BallsLeft(int count) { BornBoxMgr::Instance().InitBalls(std::vector<int>(size_t(count), 1)); }
};

TEST_F(LevelRun, CountsAsLostUntilItIsWon) {
    user().Level = 23;
    user().ContinuousWin = 3;
    user().ContinuousFail = 2;
    for (const PropID item : {PropID::ThreeBallBooster, PropID::FiveMovesBooster, PropID::EnergyBooster}) {
        props().Add(item, 2);
    }
    props().Add(PropID::InfiniteEnergy, 600);
    props().Add(PropID::Moves, 4);
    ASSERT_TRUE(run().ReadyGame(23, {PropID::ThreeBallBooster, PropID::FiveMovesBooster, PropID::InfiniteEnergy},
                                PropID::FiveMovesBooster));
    EXPECT_EQ(user().GetEnergy(), 5);
    run().OnPlay();
    run().OnPlay();
    EXPECT_EQ(user().GetEnergy(), 4);
    EXPECT_EQ(user().ContinuousFail, 3);
    EXPECT_EQ(user().ContinuousWin, 0);
    EXPECT_EQ(props().GetPropNum(PropID::ThreeBallBooster), 1);
    EXPECT_EQ(props().GetPropNum(PropID::FiveMovesBooster), 2);  // the reward of an ad
    EXPECT_GT(props().GetInfiniteItemTime(PropID::InfiniteEnergy), 0);
    EXPECT_EQ(Cache.ReturnMoves, 4);
    EXPECT_EQ(props().GetPropNum(PropID::Moves), 3);

    const int gold = props().GetPropNum(PropID::Gold);
    BallsLeft(12);
    Host().GameOver();
    Host().GameOver();
    const int base = ConfigMgr::GetAdditionalValue(ConfigMgr::Instance().GetLevelHard());
    EXPECT_EQ(run().RewardGoldNum, 12 + base);
    EXPECT_EQ(props().GetPropNum(PropID::Gold), gold + 12 + base);
    EXPECT_EQ(props().GetPropNum(PropID::Star), 1);
    EXPECT_EQ(user().GetEnergy(), 5);
    EXPECT_EQ(user().ContinuousFail, 0);
    EXPECT_EQ(user().ContinuousWin, 4);
    EXPECT_TRUE(run().IsGameBack);
    Restart();
    EXPECT_EQ(user().Level, 24);
    EXPECT_EQ(props().GetPropNum(PropID::Star), 1);
}

TEST_F(LevelRun, ALevelThatCannotBeReadIsRefused) {
    EXPECT_FALSE(run().ReadyGame(5000));
    EXPECT_TRUE(Logged("LoadLevelReadyGame Fail:5000"));
    EXPECT_FALSE(run().IsReady);
}

TEST_F(LevelRun, TheLevelThatExplainsBoostersGivesThem) {
    user().Level = 12;
    ASSERT_TRUE(run().ReadyGame(12, {PropID::ThreeBallBooster}));
    run().OnPlay();
    run().GameOver(true);
    EXPECT_EQ(props().GetPropNum(PropID::ThreeBallBooster), 3);
    EXPECT_EQ(props().GetPropNum(PropID::RocketGun), 0);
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
        DataManager::Get<SettingData>().AdsAppCode = test.build;
        user().CompatibleData.OldGameGoldGet = test.isOld;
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
    AskNeighbours().isInGarden = [] { return true; };
    user().Level = 30;
    ASSERT_TRUE(run().ReadyGame(7));
    run().OnPlay();
    run().GameOver(true);
    EXPECT_EQ(props().GetPropNum(PropID::Star), 0);
    EXPECT_EQ(user().Level, 30);
    EXPECT_EQ(run().Report.LevelType, TALevelType::Treasure);
}

}  // namespace
