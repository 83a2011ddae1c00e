#include "events/magic_hat/magic_hat_module.h"

#include <algorithm>
#include <map>

#include "core/time_util.h"
#include "engine/base/random.h"
#include "events/magic_hat/joker_conf.h"
#include "events/magic_hat/magic_hat_helper.h"
#include "events/magic_hat/magic_hat_rewards_module.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "inventory/prop_module.h"
#include "services/local/local_sdks.h"
#include "support/player_test.h"
#include "support/recorded_reports.h"

namespace {

constexpr int64_t Hour = 3600, Day = 24 * Hour;

class MagicHat : public PlayerTest {
protected:
    MagicHat() { DataManager::Get<UserModule>().Level = 61; }

    MagicHatModule& hat() { return DataManager::Get<MagicHatModule>(); }
    int gold() { return DataManager::Get<PropModule>().GetPropNum(PropID::Gold); }
    void Climb(int level) {
        while (hat().MagicHatLevel < level) {
            hat().DrawLevel();
            MagicHatRewardsModule::Get().SaveRewardsInDic();
            hat().MagicLevelAdd();
        }
    }
    void Start(TAMagicHatOpenType type = TAMagicHatOpenType::Free) {
        hat().StarNewMagicHat();
        hat().CountStart(type);
    }

    RecordedReports reports;
};

TEST_F(MagicHat, PeriodsLastUntilTheSecondMidnight) {
    const struct {
        int remote;  // seconds
        int64_t opens, lasts;
    } cases[] = {{0, 23 * Hour, 25 * Hour}, {0, Hour / 2, 2 * Day - Hour / 2}, {600, 23 * Hour, 600}, {600, 300, 300}};
    const int64_t midnight = TimeUtil::Today();
    for (const auto& [remote, opens, lasts] : cases) {
        SetRemoteValues(Value::Map{{"gameinfo_magichat_duration", remote}});
        clock->utcMilliseconds = (midnight + opens) * 1000;
        hat().StartMagicHat();
        EXPECT_EQ(hat().CheckTimeLeft(), lasts) << remote << " from " << opens;
    }
}

TEST_F(MagicHat, PeriodsComeBackTwoDaysAfterTheLast) {
    auto& user = DataManager::Get<UserModule>();
    user.Level = 60;
    EXPECT_FALSE(hat().IsCanOpenMagicGame());
    user.Level = 61;
    EXPECT_TRUE(hat().IsCanOpenMagicGame());
    hat().StartMagicHat();
    EXPECT_FALSE(hat().IsCanOpenMagicGame());
    clock->Advance(double(2 * Day - 1));
    EXPECT_EQ(hat().CheckTimeLeft(), 1);
    EXPECT_TRUE(hat().IsStartMagicHat);
    clock->Advance(1);
    EXPECT_EQ(hat().CheckTimeLeft(), 0);
    EXPECT_FALSE(hat().IsStartMagicHat);
    clock->Advance(double(2 * Day - 1));
    EXPECT_TRUE(hat().IsInCoolTime());
    EXPECT_FALSE(hat().IsCanOpenMagicGame());
    clock->Advance(1);
    user.Level = 2;  // once the event has run, the level no longer matters
    EXPECT_TRUE(hat().IsCanOpenMagicGame());
}

TEST_F(MagicHat, JokersComeFromLevelFourOnAsOftenAsTheirStageSays) {
    const auto chances = ConfigMgr::Get<JokerConf>().GetJokerProNums();
    const auto share = [&](int level) {
        int jokers = 0;
        for (int i = 0; i < 20000; i++) jokers += MagicHatHelper::IsOpenJoker(level, chances);
        return jokers / 20000.;
    };
    ASSERT_EQ(chances.size(), 5u);
    for (const auto& [level, stage] : std::map<int, int>{{4, 1}, {6, 2}, {15, 3}, {16, 4}, {21, 5}, {30, 5}}) {
        EXPECT_EQ(MagicHatHelper::ReturnRewardLevel(level), stage);
        EXPECT_NEAR(share(level), chances[size_t(stage - 1)] / 1000., 0.015) << level;
    }
    SetRemoteValues(Value::Map{{"gameinfo_joker_random_bonus", "1000,1000,1000,1000"}});
    EXPECT_LT(share(4), 0.9) << "four chances are ignored";
    SetRemoteValues(Value::Map{{"gameinfo_joker_random_bonus", "1000,1000,1000,1000,1000"}});
    EXPECT_EQ(share(4), 1);
    for (const int safe : {1, 2, 3, 31}) EXPECT_EQ(share(safe), 0) << safe;
}

TEST_F(MagicHat, TheHatsHideDistinctRewards) {
    Start();
    for (int level = 1; level <= 30; level++) {
        hat().MagicHatLevel = level;
        const auto before = hat().CurRewards;
        const bool isJoker = hat().DrawLevel();
        EXPECT_TRUE(!isJoker || hat().CurRewards == before) << level;
        const auto& others = hat().OtherThreeRewards;
        std::vector<std::pair<int, int>> hidden = {
            {others[0], others[1]}, {others[2], others[3]}, {others[4], others[5]}};
        if (!isJoker) hidden.emplace_back(hat().CurRewards[0], hat().CurRewards[1]);
        const size_t count = hidden.size();
        std::ranges::sort(hidden);
        hidden.erase(std::unique(hidden.begin(), hidden.end()), hidden.end());
        EXPECT_EQ(hidden.size(), count) << level;
        EXPECT_GT(hidden.front().first, 0);
    }
}

TEST_F(MagicHat, TheLastLevelAddsTheGrandPrize) {
    DataManager::Get<PropModule>().Add(PropID::Gold, 299 - gold());
    EXPECT_FALSE(hat().PayStart());
    DataManager::Get<PropModule>().Add(PropID::Gold, 1);
    EXPECT_TRUE(hat().PayStart());
    Start(TAMagicHatOpenType::Coins);
    const std::string sent = reports.Take();
    EXPECT_NE(sent.find("qz_coins_consume", sent.find("qz_magic_hat_start")), std::string::npos) << sent;
    EXPECT_EQ(gold(), 0);
    Climb(12);
    Restart();
    reports.Attach();
    EXPECT_EQ(hat().MagicHatLevel, 12);
    Climb(31);
    EXPECT_FALSE(hat().AllRewards.empty());
    ASSERT_TRUE(hat().Leave());
    const int inPot = DataManager::Get<MagicHatRewardsModule>().RewardDic[PropID::Gold];
    EXPECT_GT(inPot, 10000);
    hat().Claim();
    hat().Claim();
    EXPECT_EQ(gold(), inPot);
    EXPECT_FALSE(hat().IsInMagicHat);
    const Value& end = reports["qz_magic_hat_end"];
    EXPECT_EQ(end["stage"].Int(), 31);
    EXPECT_EQ(end["consume_coins"].Int(), 300);
    EXPECT_EQ(end["bonus_coins"].Int(), inPot);
    EXPECT_EQ(end["magic_hat_end_status"].Int(), int(TAMagicHatEndStatus::Claim));
}

TEST_F(MagicHat, TheFirstReplayEverIsFreeThenTheirPriceRises) {
    DataManager::Get<PropModule>().Add(PropID::Gold, 900 - gold());
    Start();
    hat().HaveFreeReplay();
    EXPECT_TRUE(hat().HasFreeReplay());
    hat().FreeReplay();
    hat().HaveFreeReplay();
    EXPECT_FALSE(hat().HasFreeReplay());
    std::vector<int> prices;
    for (int i = 0; i < 3; i++) {
        hat().ChangeMagicState(MagicHatState::InJoker);
        prices.push_back(hat().ReturnReplayCost());
        EXPECT_EQ(hat().BuyReplay(), i < 2) << i;
    }
    EXPECT_EQ(prices, (std::vector{200, 500, 1000}));
    EXPECT_EQ(gold(), 200);
    EXPECT_EQ(hat().MagicState, MagicHatState::InJoker);
    EXPECT_FALSE(hat().Leave());
    EXPECT_EQ(reports["qz_magic_hat_end"]["magic_hat_end_status"].Int(), int(TAMagicHatEndStatus::Fail));
    Start();
    EXPECT_EQ(hat().ReturnReplayCost(), 200);
}

TEST_F(MagicHat, OldPlayersGetOneFreeStart) {
    DataManager::Get<UserModule>().CompatibleData.OldMagicHat = true;
    hat().FinishGuide();
    hat().StartMagicHat();
    hat().ResetMagicState();
    EXPECT_TRUE(hat().OldPlayerFreeOpen);
    Start();
    hat().Leave();
    hat().StartMagicHat();
    hat().ResetMagicState();
    EXPECT_FALSE(hat().OldPlayerFreeOpen);
}

TEST_F(MagicHat, RoundsAreSettledWhenTheirPeriodHasEnded) {
    const auto play = [this](bool isJoker) {
        hat().StartMagicHat();
        Start();
        Climb(3);
        if (isJoker) hat().ChangeMagicState(MagicHatState::InJoker);
        EXPECT_FALSE(hat().ResetMagicState());
        EXPECT_TRUE(hat().IsInMagicHat);
        clock->Advance(double(2 * Day + 1));
    };
    play(true);
    EXPECT_FALSE(hat().ResetMagicState());
    EXPECT_FALSE(hat().IsInMagicHat) << "the pot is lost";
    play(false);
    DataManager::Get<UserModule>().Level = 60;
    EXPECT_FALSE(hat().ResetMagicState());
    EXPECT_TRUE(hat().IsInMagicHat);
    DataManager::Get<UserModule>().Level = 61;
    EXPECT_TRUE(hat().ResetMagicState());
    EXPECT_FALSE(hat().AllRewards.empty());
}

}  // namespace
