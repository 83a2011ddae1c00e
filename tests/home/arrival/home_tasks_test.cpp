// The conditions under which home tasks run.
#include "core/time_util.h"
#include "core/vl_date_online.h"
#include "engine/platform/settings.h"
#include "engine/scene/world.h"
#include "foundation/in_app_event.h"
#include "foundation/saves/setting_data.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "home/home_test.h"
#include "level/run/game_data_mgr.h"
#include "services/local/local_sdks.h"
#include "ui/main_task_controller.h"

namespace {

class HomeTasksTest : public HomeTest {
protected:
    HomeTasksTest() { user.Level = 30; }
    ~HomeTasksTest() override { StoredSettings().Delete("vl:first"); }
    static bool IsWanted(EMainTaskType type) { return MainTaskFactory::Create(type).IsEnable(); }

    UserModule& user = User();
    SettingData& setting = Setting();
};

TEST_F(HomeTasksTest, TheTermsAreShownOnceAtLevelTwo) {
    EXPECT_FALSE(IsWanted(EMainTaskType::PromptView));
    user.Level = 2;
    EXPECT_TRUE(IsWanted(EMainTaskType::PromptView));
    StoredSettings().Set("vl:first", 1);  // accepted in an old version
    EXPECT_FALSE(IsWanted(EMainTaskType::PromptView));
    EXPECT_TRUE(user.IsAcceptPrompt);
}

TEST_F(HomeTasksTest, TheUpdateNoticeComesOnceADay) {
    const auto isWanted = [](const char* latest) {
        SetRemoteValues(Value::Map{{"appinfo_lastest_version", latest}});
        return IsWanted(EMainTaskType::VersionTip);
    };
    EXPECT_FALSE(isWanted("1.39.0")) << "only when the program has just started";
    Cache.IsFirstMain = true;
    EXPECT_TRUE(isWanted("1.39.0"));
    EXPECT_TRUE(isWanted("2.0.0"));
    EXPECT_FALSE(isWanted("1.38.9"));
    EXPECT_FALSE(isWanted(""));
    setting.VersionUpdateTipTime = TimeUtil::Now() + 1;
    EXPECT_FALSE(isWanted("1.39.0"));

    user.Level = 20;
    EXPECT_FALSE(isWanted("1.39.0"));
    EXPECT_EQ(setting.VersionUpdateTipTime, TimeUtil::Tomorrow());
}

TEST_F(HomeTasksTest, AReturningPlayerGetsAGift) {
    const auto giftAfter = [this](int days, int level = 31) {
        user.Level = level;
        user.ReturnGiftLevel = 0;
        user.ReturnTime = TimeUtil::Now() - days * UtcTimeUtil::DaySecond;
        const bool isWanted = IsWanted(EMainTaskType::ReturnRewards);
        EXPECT_EQ(isWanted, user.ReturnGiftLevel > 0);
        return user.ReturnGiftLevel;
    };
    EXPECT_EQ(giftAfter(30), 0) << "the device's clock can be set";
    VLDateOnline::UpdateServerTime(1);
    World::RunFrame(0.05);
    EXPECT_EQ(giftAfter(6), 0);
    EXPECT_EQ(giftAfter(7), 1);
    EXPECT_EQ(giftAfter(21), 2);
    EXPECT_EQ(giftAfter(21, 30), 0);
    EXPECT_EQ(giftAfter(21, GlobalConf::GetInt(GlobalConfig::LevelMaxValue) - 99), 0) << "too few levels are left";

    EXPECT_EQ(giftAfter(7), 1);
    EXPECT_TRUE(IsWanted(EMainTaskType::ReturnRewards)) << "until it has been shown";
}

TEST_F(HomeTasksTest, ReviewsFollowWonLevels) {
    auto& attempt = GameDataMgr::Instance();
    attempt.Level = 101;
    user.Level = 101;
    EXPECT_FALSE(IsWanted(EMainTaskType::Praise));
    attempt.IsGameBack = true;
    EXPECT_TRUE(IsWanted(EMainTaskType::Praise));
    attempt.Level = 102;
    EXPECT_FALSE(IsWanted(EMainTaskType::Praise));
}

TEST_F(HomeTasksTest, EveryKindHasATask) {
    for (int kind = int(EMainTaskType::DailySign); kind <= int(EMainTaskType::DeepLink); kind++) {
        EXPECT_GE(std::ranges::count(MainTaskFactory::Registry(), EMainTaskType(kind), &MainTaskBase::TaskType), 1)
            << NameOf(EMainTaskType(kind));
    }
}

TEST_F(HomeTasksTest, LinksWaitForTheHome) {
    EXPECT_FALSE(IsWanted(EMainTaskType::DeepLink));
    InAppEvent::Instance().EventName = "treasure";
    EXPECT_TRUE(IsWanted(EMainTaskType::DeepLink));
}

}  // namespace
