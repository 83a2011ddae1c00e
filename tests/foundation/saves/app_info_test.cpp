#include "foundation/saves/app_info.h"

#include "core/event_bus.h"
#include "core/platform_facts.h"
#include "core/vl_language.h"
#include "foundation/analytics/ab_test_controller.h"
#include "foundation/saves/runtime_data.h"
#include "foundation/saves/setting_data.h"
#include "foundation/saves/user_module.h"
#include "services/local/local_sdks.h"
#include "support/player_test.h"

namespace {

using Versions = PlayerTest;

TEST_F(Versions, AnUpdateIsDispatchedButNotAPatch) {
    struct Listener : Object {
        void OnEvent(const std::any& object) {
            const auto* change = std::any_cast<const VersionParams>(&object);
            received += change->OldVersion + ">" + change->NewVersion;
        }
        std::string received;
    };
    const struct {
        const char* stored;
        bool isUpdate;
        const char* received;
        const char* after;
    } Cases[] = {
        {"1.38.2", false, "", "1.38.2"},
        {"1.36.5", true, "1.36.5>1.38.0", "1.38.0"},
        {"", true, ">1.38.0", "1.38.0"},
        {"1.39.0", false, "", "1.38.0"},
    };
    ASSERT_EQ(Platform().version, "1.38.0");
    auto& info = AppRecord();
    for (const auto& test : Cases) {
        SCOPED_TRACE(test.stored);
        Listener listener;
        EnumEventParams::Register(EventDefine::AppVersionChange, {&listener, &Listener::OnEvent});
        info.CurrentAppVersionStr = test.stored;
        info.Save();
        SaveWriter().Finish();
        info.Load();
        EXPECT_EQ(info.UpdateVersion(), test.isUpdate);
        EXPECT_EQ(listener.received, test.received);
        EXPECT_EQ(info.CurrentAppVersionStr, test.after);
    }
    EXPECT_TRUE(Logged("Version Error 1.39.0  1.38.0"));
}

TEST_F(Versions, OldPlayersKeepSomeOfTheirRules) {
    const struct {
        const char* from;
        const char* flags;  // in the order of their fields
    } Cases[] = {
        {"", "1111111111"},       {"1.21.9", "1111111111"}, {"1.22.0", "0111111111"}, {"1.23.5", "0011111111"},
        {"1.26.0", "0000111111"}, {"1.36.5", "0000000011"}, {"1.37.0", "0000000000"}, {"1.38.0", "0000000000"},
    };
    auto& info = AppRecord();
    auto& user = User();
    for (const auto& test : Cases) {
        SCOPED_TRACE(test.from);
        user.CompatibleData = {};
        user.ABTestData = {ABTestLevel::None, ABTestTag::GameSlowSpeed};
        info.CurrentAppVersionStr = test.from;
        info.Save();
        SaveWriter().Finish();
        info.Load();
        ABTestController::Instance().Init();
        info.MigratePlayer();
        std::string flags;
        const Value record = ParseJson(user.Encode());
        for (const auto& [name, flag] : record["CompatibleData"].Members()) flags += flag.Bool() ? '1' : '0';
        EXPECT_EQ(flags, test.flags);
        EXPECT_EQ(user.ABTestData.TestTag >= ABTestTag::SliceLauncher_Close, flags.back() == '1');
        EXPECT_EQ(user.ABTestData.TestLevel == ABTestLevel::Unknow, test.from != Platform().version);
    }
    Restart();
    EXPECT_EQ(AppRecord().CurrentAppVersionStr, "1.38.0");
}

TEST_F(Versions, AskForConsentLessAndLess) {
    auto& info = AppRecord();
    constexpr int Day = 86400;
    for (int times = 0; times < 4; times++) {
        EXPECT_TRUE(info.ShouldAutoPopupUMPConsent());
        info.AddAutoPopupUMPConsentTimes();
        clock->Advance(3 * Day - 1);
        EXPECT_FALSE(info.ShouldAutoPopupUMPConsent()) << times;
        clock->Advance(1);
    }
    EXPECT_FALSE(info.ShouldAutoPopupUMPConsent());
}

TEST_F(Versions, TheLanguageIsOneThatTheGameHas) {
    VLLanguageManager::SetSupportLanguages({VLLanguageType::English, VLLanguageType::German});
    auto& settings = Setting();
    Platform().language = "de";
    EXPECT_EQ(settings.GetLanguage(), VLLanguageType::German);
    settings.SetLanguage(VLLanguageType::Korean);
    EXPECT_EQ(settings.GetLanguage(), VLLanguageType::English);
    Platform().language = "en";
}

TEST_F(Versions, InterstitialsWeighMoreInHigherBands) {
    const struct {
        int level, win, fail;
    } Cases[] = {{1, 35, 20}, {144, 35, 20}, {145, 40, 25}, {250, 40, 25}, {251, 50, 50}};
    for (const auto& test : Cases) {
        RuntimeData run;
        run.AddInterstitialWin(test.level);
        EXPECT_EQ(run.InterstitialWeight(), test.win) << test.level;
        run.AddInterstitialFail(test.level);
        EXPECT_EQ(run.InterstitialWeight(), test.win + test.fail) << test.level;
    }
    SetRemoteValues(Value::Map{{"interstitial_ad_win_value", "99, x"}, {"gameinfo_slow_start_range", "5,9"}});
    RuntimeData run;
    run.AddInterstitialWin(145);
    EXPECT_EQ(run.InterstitialWeight(), 0);
    run.AddInterstitialWin(1);
    EXPECT_FALSE(run.CanShowInterstitial());
    run.AddInterstitialWin(300);  // the list has no such band
    EXPECT_TRUE(run.CanShowInterstitial());
}

}  // namespace
