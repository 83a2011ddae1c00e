#include "events/sign_in/sign_act_module.h"

#include "core/vl_date_online.h"
#include "engine/scene/world.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "inventory/prop_module.h"
#include "support/player_test.h"

namespace {

class SignIn : public PlayerTest {
protected:
    SignIn() { SyncServerTime(); }
    ~SignIn() override { World::Reset(); }
    void SyncServerTime() {
        VLDateOnline::UpdateServerTime(1);
        World::RunFrame(0.05);
    }
    void NextDay() {
        clock->Advance(GlobalConfig::DailySecondsPerDay);
        sign().RefreshSignAward();  // as the page does when it opens
    }
    UserModule& user() { return DataManager::Get<UserModule>(); }
    SignActModule& sign() { return DataManager::Get<SignActModule>(); }
};

TEST_F(SignIn, ClimbsForSevenDaysInARow) {
    for (const int day : {1, 2, 3, 4, 5, 6, 7, 1, 2}) {
        EXPECT_TRUE(SignInDaily());
        EXPECT_FALSE(SignInDaily());
        EXPECT_EQ(user().SignNum, day);
        NextDay();
    }
    NextDay();
    EXPECT_TRUE(SignInDaily());
    EXPECT_EQ(user().SignNum, 1);  // a day was missed
    FreeSingletons();
    DataManager::Instance().Init();
    EXPECT_FALSE(SignInDaily());  // the server time is unknown again
}

TEST_F(SignIn, RandomRewardsStayForTheWholeStreak) {
    EXPECT_TRUE(sign().RefreshSignAward());
    EXPECT_FALSE(sign().RefreshSignAward());
    const std::string drawn = sign().Encode();
    SignInDaily();
    NextDay();
    Restart();
    SyncServerTime();
    EXPECT_EQ(sign().Encode(), drawn);
    for (int day = 1; day <= 7; day++) {
        const auto& row = *ConfigMgr::Get<SignAwardConf>().Find(day);
        const auto list = sign().GetSignAwardList(day);
        ASSERT_EQ(list.size(), row.FixedBonus.size() / 2 + 1);
        EXPECT_TRUE(std::ranges::count(ParseRewards(row.RandomBonus), ToRewards(list).back())) << day;
    }
    const int gold = DataManager::Get<PropModule>().GetPropNum(PropID::Gold);
    const std::vector<Prop> rewards = sign().GetSignAwardList(2);
    SignInDaily();
    int more = 0;
    for (const Prop& reward : rewards) more += reward.Id == PropID::Gold ? reward.Num : 0;
    EXPECT_EQ(DataManager::Get<PropModule>().GetPropNum(PropID::Gold), gold + more);
}

TEST_F(SignIn, AnOddLastNumberInTheTableIsIgnored) {
    auto& table = const_cast<SignAwardConf&>(ConfigMgr::Get<SignAwardConf>());
    table.ParseText(R"({"8": {"FixedBonus": [1, 60, 50], "RandomBonus": [51, 2, 52]}})");
    EXPECT_EQ(ToRewards(sign().GetSignAwardList(8)), ParseRewards(std::vector{1, 60, 51, 2}));
}

TEST_F(SignIn, TheSeventhDayBringsAnOutfitOnce) {
    user().Level = GlobalConf::GetInt(GlobalConfig::RoleClothesOpenLevel);
    sign().RefreshSignAward();
    EXPECT_TRUE(user().IsHaveActivityClothes(10));
    for (int day = 1; day <= 7; day++) {
        EXPECT_FALSE(user().IsHaveClothes(10));
        EXPECT_TRUE(SignInDaily());
        if (day < 7) NextDay();
    }
    EXPECT_TRUE(user().IsHaveClothes(10));
    EXPECT_FALSE(user().IsHaveActivityClothes(10));
    EXPECT_EQ(user().NewClothesIndex, 10);
    EXPECT_TRUE(user().HasInfiniteEnergy());
    NextDay();
    EXPECT_NE(sign().GetSignAwardList(7).back().Id, PropID::RoleClothes);
}

}  // namespace
