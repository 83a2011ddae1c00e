#include "events/sign_in/sign_act_module.h"

#include "core/vl_date_online.h"
#include "engine/assets/assets.h"
#include "engine/scene/world.h"
#include "events/sign_in/sign_brand_view.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "inventory/prop_module.h"
#include "support/baked_assets.h"
#include "support/player_test.h"

namespace {

class DailyGift : public PlayerTest {
protected:
    DailyGift() { SyncServerTime(); }
    ~DailyGift() override { World::Reset(); }
    void SyncServerTime() {
        VLDateOnline::UpdateServerTime(1);
        World::RunFrame(0.05);
    }
    void NextDay() {
        clock->Advance(GlobalConfig::DailySecondsPerDay);
        SignIn().RefreshSignAward();  // as the page does when it opens
    }
};

TEST_F(DailyGift, ClimbsForSevenDaysInARow) {
    for (const int day : {1, 2, 3, 4, 5, 6, 7, 1, 2}) {
        EXPECT_TRUE(SignInDaily());
        EXPECT_FALSE(SignInDaily());
        EXPECT_EQ(User().SignNum, day);
        NextDay();
    }
    NextDay();
    EXPECT_TRUE(SignInDaily());
    EXPECT_EQ(User().SignNum, 1);  // a day was missed
    FreeSingletons();
    DataManager::Instance().Init();
    EXPECT_FALSE(SignInDaily());  // the server time is unknown again
}

TEST_F(DailyGift, OnlyTheServerTimeEndsAStreak) {
    SignIn().RefreshSignAward();
    SignInDaily();
    Restart();
    clock->Advance(9 * GlobalConfig::DailySecondsPerDay);
    EXPECT_FALSE(SignIn().RefreshSignAward());
    SyncServerTime();
    EXPECT_TRUE(SignIn().RefreshSignAward());
}

TEST_F(DailyGift, RandomRewardsStayForTheWholeStreak) {
    EXPECT_TRUE(SignIn().RefreshSignAward());
    EXPECT_FALSE(SignIn().RefreshSignAward());
    const std::string drawn = SignIn().Encode();
    SignInDaily();
    NextDay();
    Restart();
    SyncServerTime();
    EXPECT_EQ(SignIn().Encode(), drawn);
    for (int day = 1; day <= 7; day++) {
        const auto& row = *ConfigMgr::Get<SignAwardConf>().Find(day);
        const auto list = SignIn().GetSignAwardList(day);
        ASSERT_EQ(list.size(), row.FixedBonus.size() / 2 + 1);
        EXPECT_TRUE(std::ranges::count(ParseRewards(row.RandomBonus), ToRewards(list).back())) << day;
    }
    const int gold = Inventory().GetPropNum(PropID::Gold);
    const std::vector<Prop> rewards = SignIn().GetSignAwardList(2);
    SignInDaily();
    int more = 0;
    for (const Prop& reward : rewards) more += reward.Id == PropID::Gold ? reward.Num : 0;
    EXPECT_EQ(Inventory().GetPropNum(PropID::Gold), gold + more);
}

TEST_F(DailyGift, AnOddLastNumberInTheTableIsIgnored) {
    auto& table = const_cast<SignAwardConf&>(ConfigMgr::Get<SignAwardConf>());
    table.ParseText(R"({"8": {"FixedBonus": [1, 60, 50], "RandomBonus": [51, 2, 52]}})");
    EXPECT_EQ(ToRewards(SignIn().GetSignAwardList(8)), ParseRewards(std::vector{1, 60, 51, 2}));
}

TEST_F(DailyGift, TheSeventhDayBringsAnOutfitOnce) {
    User().Level = GlobalConf::GetInt(GlobalConfig::RoleClothesOpenLevel);
    SignIn().RefreshSignAward();
    EXPECT_TRUE(User().IsHaveActivityClothes(10));
    for (int day = 1; day <= 7; day++) {
        EXPECT_FALSE(User().IsHaveClothes(10));
        EXPECT_TRUE(SignInDaily());
        if (day < 7) NextDay();
    }
    EXPECT_TRUE(User().IsHaveClothes(10));
    EXPECT_FALSE(User().IsHaveActivityClothes(10));
    EXPECT_EQ(User().NewClothesIndex, 10);
    EXPECT_TRUE(User().HasInfiniteEnergy());
    NextDay();
    EXPECT_NE(SignIn().GetSignAwardList(7).back().Id, PropID::RoleClothes);
}

TEST_F(DailyGift, ACardThatBecomesTodaysInMidWobbleIsUpright) {
    const BakedAssets baked;
    const Ref<SignBrandView> card = Assets::Make("ui/SignCard", World::Scene())->Get<SignBrandView>();
    card->InitBrandInfo(2, 1);
    card->PlayTomorrowEffect();
    for (int frame = 0; frame < 4; frame++) World::RunFrame(0.05);
    EXPECT_GT(card->node->Rotation(), 1);
    card->InitBrandInfo(2, 2);
    EXPECT_EQ(card->node->Rotation(), 0);
}

}  // namespace
