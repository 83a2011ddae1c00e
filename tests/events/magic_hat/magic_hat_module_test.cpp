#include "events/magic_hat/magic_hat_module.h"

#include <algorithm>
#include <climits>
#include <map>

#include "core/time_util.h"
#include "events/magic_hat/joker_conf.h"
#include "events/magic_hat/magic_hat_helper.h"
#include "events/magic_hat/magic_hat_rewards_module.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "inventory/prop_module.h"
#include "services/local/local_sdks.h"
#include "support/player_test.h"
#include "support/recorded_reports.h"

namespace {

constexpr int64_t Hour = 3600, Day = 24 * Hour;

class MagicHat : public PlayerTest {
protected:
    MagicHat() { User().Level = 61; }

    int gold() { return Inventory().GetPropNum(PropID::Gold); }
    void Climb(int level) {
        while (MagicHats().MagicHatLevel < level) {
            MagicHats().DrawLevel();
            MagicHatRewards().SaveRewardsInDic();
            MagicHats().MagicLevelAdd();
        }
    }
    void Start(TAMagicHatOpenType type = TAMagicHatOpenType::Free) {
        MagicHats().StarNewMagicHat();
        MagicHats().CountStart(type);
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
        MagicHats().StartMagicHat();
        EXPECT_EQ(MagicHats().CheckTimeLeft(), lasts) << remote << " from " << opens;
    }
}

TEST_F(MagicHat, PeriodsComeBackTwoDaysAfterTheLast) {
    auto& user = User();
    user.Level = 60;
    EXPECT_FALSE(MagicHats().IsCanOpenMagicGame());
    user.Level = 61;
    EXPECT_TRUE(MagicHats().IsCanOpenMagicGame());
    MagicHats().StartMagicHat();
    EXPECT_FALSE(MagicHats().IsCanOpenMagicGame());
    clock->Advance(double(2 * Day - 1));
    EXPECT_EQ(MagicHats().CheckTimeLeft(), 1);
    EXPECT_TRUE(MagicHats().IsStartMagicHat);
    clock->Advance(1);
    EXPECT_EQ(MagicHats().CheckTimeLeft(), 0);
    EXPECT_FALSE(MagicHats().IsStartMagicHat);
    clock->Advance(double(2 * Day - 1));
    EXPECT_TRUE(MagicHats().IsInCoolTime());
    EXPECT_FALSE(MagicHats().IsCanOpenMagicGame());
    clock->Advance(1);
    user.Level = 2;  // once the event has run, the level no longer matters
    EXPECT_TRUE(MagicHats().IsCanOpenMagicGame());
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
        MagicHats().MagicHatLevel = level;
        const auto before = MagicHats().CurRewards;
        const bool isJoker = MagicHats().DrawLevel();
        EXPECT_TRUE(!isJoker || MagicHats().CurRewards == before) << level;
        const auto& others = MagicHats().OtherThreeRewards;
        std::vector<std::pair<int, int>> hidden = {
            {others[0], others[1]}, {others[2], others[3]}, {others[4], others[5]}};
        if (!isJoker) hidden.emplace_back(MagicHats().CurRewards[0], MagicHats().CurRewards[1]);
        const size_t count = hidden.size();
        std::ranges::sort(hidden);
        hidden.erase(std::unique(hidden.begin(), hidden.end()), hidden.end());
        EXPECT_EQ(hidden.size(), count) << level;
        EXPECT_GT(hidden.front().first, 0);
    }
}

TEST_F(MagicHat, TheLastLevelAddsTheGrandPrize) {
    Inventory().Add(PropID::Gold, 299 - gold());
    EXPECT_FALSE(MagicHats().PayStart());
    Inventory().Add(PropID::Gold, 1);
    EXPECT_TRUE(MagicHats().PayStart());
    Start(TAMagicHatOpenType::Coins);
    const std::string sent = reports.Take();
    EXPECT_NE(sent.find("qz_coins_consume", sent.find("qz_magic_hat_start")), std::string::npos) << sent;
    EXPECT_EQ(gold(), 0);
    Climb(12);
    Restart();
    reports.Attach();
    EXPECT_EQ(MagicHats().MagicHatLevel, 12);
    Climb(31);
    EXPECT_FALSE(MagicHats().AllRewards.empty());
    ASSERT_TRUE(MagicHats().Leave());
    const int inPot = MagicHatRewards().RewardDic[PropID::Gold];
    EXPECT_GT(inPot, 10000);
    MagicHats().Claim();
    MagicHats().Claim();
    EXPECT_EQ(gold(), inPot);
    EXPECT_FALSE(MagicHats().IsInMagicHat);
    const Value& end = reports["qz_magic_hat_end"];
    EXPECT_EQ(end["stage"].Int(), 31);
    EXPECT_EQ(end["consume_coins"].Int(), 300);
    EXPECT_EQ(end["bonus_coins"].Int(), inPot);
    EXPECT_EQ(end["magic_hat_end_status"].Int(), int(TAMagicHatEndStatus::Claim));
}

TEST_F(MagicHat, ADamagedPotNeverTakesGold) {
    for (const int saved : {INT_MAX, -5}) {
        MagicHatRewards().RewardDic[PropID::Gold] = saved;
        MagicHatRewards().Save();
        Restart();
        MagicHatRewards().SaveFinishRewards(PropID::Gold, 1);
        EXPECT_GT(MagicHatRewards().ReturnRewardValue(PropID::Gold), 0) << saved;
    }
}

TEST_F(MagicHat, TheFirstReplayEverIsFreeThenTheirPriceRises) {
    const auto costs = GlobalConf::GetArray(GlobalConfig::JokerReplayCost).first(3);
    Inventory().Add(PropID::Gold, costs[0] + costs[1] + 9 - gold());
    Start();
    MagicHats().HaveFreeReplay();
    EXPECT_TRUE(MagicHats().HasFreeReplay());
    MagicHats().FreeReplay();
    MagicHats().HaveFreeReplay();
    EXPECT_FALSE(MagicHats().HasFreeReplay());
    std::vector<int> prices;
    for (int i = 0; i < 3; i++) {
        MagicHats().ChangeMagicState(MagicHatState::InJoker);
        prices.push_back(MagicHats().ReturnReplayCost());
        EXPECT_EQ(MagicHats().BuyReplay(), i < 2) << i;
    }
    EXPECT_TRUE(std::ranges::equal(prices, costs));
    EXPECT_TRUE(std::ranges::is_sorted(prices));
    EXPECT_EQ(gold(), 9);
    EXPECT_EQ(MagicHats().MagicState, MagicHatState::InJoker);
    EXPECT_FALSE(MagicHats().Leave());
    EXPECT_EQ(reports["qz_magic_hat_end"]["magic_hat_end_status"].Int(), int(TAMagicHatEndStatus::Fail));
    Start();
    EXPECT_EQ(MagicHats().ReturnReplayCost(), costs[0]);
}

TEST_F(MagicHat, OldPlayersGetOneFreeStart) {
    User().CompatibleData.OldMagicHat = true;
    MagicHats().FinishGuide();
    MagicHats().StartMagicHat();
    MagicHats().ResetMagicState();
    EXPECT_TRUE(MagicHats().OldPlayerFreeOpen);
    Start();
    MagicHats().Leave();
    MagicHats().StartMagicHat();
    MagicHats().ResetMagicState();
    EXPECT_FALSE(MagicHats().OldPlayerFreeOpen);
}

TEST_F(MagicHat, RoundsAreSettledWhenTheirPeriodHasEnded) {
    const auto play = [this](bool isJoker) {
        MagicHats().StartMagicHat();
        Start();
        Climb(3);
        if (isJoker) MagicHats().ChangeMagicState(MagicHatState::InJoker);
        EXPECT_FALSE(MagicHats().ResetMagicState());
        EXPECT_TRUE(MagicHats().IsInMagicHat);
        clock->Advance(double(2 * Day + 1));
    };
    play(true);
    EXPECT_FALSE(MagicHats().ResetMagicState());
    EXPECT_FALSE(MagicHats().IsInMagicHat) << "the pot is lost";
    play(false);
    User().Level = 60;
    EXPECT_FALSE(MagicHats().ResetMagicState());
    EXPECT_TRUE(MagicHats().IsInMagicHat);
    User().Level = 61;
    EXPECT_TRUE(MagicHats().ResetMagicState());
    EXPECT_FALSE(MagicHats().AllRewards.empty());
}

}  // namespace
