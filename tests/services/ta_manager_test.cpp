#include "services/ta_manager.h"

#include "engine/platform/application.h"
#include "engine/platform/settings.h"
#include "foundation/user_module.h"
#include "rewards/prop_module.h"
#include "services/ad_revenue.h"
#include "support/player_test.h"

namespace {

class Reports : public PlayerTest {
protected:
    static void Launch() { TAManager::Instance().AppLaunch(); }
    // What was reported since the last call: names of events, "set qz_coins 5".
    std::string News() {
        std::string news;
        const std::string all = ReadFile(SavedFile("reports.jsonl")).value_or("");
        for (size_t end; (end = all.find('\n', _read)) != all.npos; _read = end + 1) {
            const Value line = ParseJson(std::string_view(all).substr(_read, end - _read));
            last = line["properties"];
            news += line.Has("event") ? line["event"].Text() : line["user"].Text() + " " + line["property"].Text();
            news += "\n";
        }
        return news;
    }
    Value last;  // properties of the last event

private:
    size_t _read = 0;
};

TEST_F(Reports, OfTheStartTellOnlyWhatHasChanged) {
    Launch();
    EXPECT_EQ(News(),
              "set_once qz_channel\nset_once qz_is_previous\nset_once qz_first_game_time\nset qz_unlock_level\n"
              "set qz_language\nset qz_coins\nset qz_last_game_time\nqz_app_start\n");
    EXPECT_EQ(PrintJson(last), R"({"is_first_time":true,"is_resume":false})");
    const std::string install = TAManager::Instance().GetDistinctId();
    Restart();
    DataManager::Get<UserModule>().Level = 7;
    Launch();
    EXPECT_EQ(TAManager::Instance().GetDistinctId(), install);
    EXPECT_EQ(News(), "set qz_unlock_level\nqz_app_start\n");

    const std::pair<double, const char*> Breaks[] = {
        {100, ""}, {400, "qz_app_start\n"}, {86400, "set qz_last_game_time\nqz_app_start\n"}};
    for (const auto& [seconds, news] : Breaks) {
        clock->Advance(seconds);
        OnApplicationPause()(true);
        OnApplicationPause()(false);
        EXPECT_EQ(News(), news) << seconds;
    }
}

TEST_F(Reports, BringAlongWhatTheySayOfThePlayer) {
    ReportEvent("qz_exception", {{"exception_code", 2}});  // a file was damaged before anybody listened
    Launch();
    EXPECT_TRUE(News().ends_with("qz_app_start\nqz_exception\n"));
    DataManager::Get<PropModule>().Add(PropID::Gold, 90);
    const struct {
        const char* event;
        Value::Map properties;
        const char* news;
    } Cases[] = {
        {"qz_level_end", {{"level_type", 1}, {"level_id", 4}}, "set qz_unlock_level\nset qz_coins\nqz_level_end\n"},
        {"qz_level_end", {{"level_type", 1}, {"level_id", 4}}, "qz_level_end\n"},
        {"qz_coins_bonus", {{"bonus_scene", 1}, {"coins", 0}}, ""},
        {"qz_coins_bonus", {{"bonus_scene", 1}, {"coins", 5}}, "qz_coins_bonus\n"},
        {"qz_video_completed", {{"video_scene", 4}}, "set_once qz_is_video_completed\nqz_video_completed\n"},
        {"qz_video_completed", {{"video_scene", 4}}, "qz_video_completed\n"},
        {"qz_pay",
         {{"product_id", 301}, {"is_first_pay", true}, {"pay_money", 1.99}, {"user_level", 4}},
         "add qz_pay_total\nadd qz_pay_times\nset_once qz_first_pay_level\nset_once qz_first_pay_time\n"
         "set_once qz_first_pay_product\nset qz_last_pay_level\nset qz_last_pay_time\nqz_pay\n"},
    };
    for (const auto& [event, properties, news] : Cases) {
        ReportEvent(event, properties);
        EXPECT_EQ(News(), news);
    }
    ReportUser("qz_ab_test", 9);
    ReportUser("qz_ab_test", 9);
    ReportUser("qz_start_use_time", {});
    EXPECT_EQ(News(), "set qz_ab_test\nremove qz_start_use_time\n");
}

TEST_F(Reports, AreNotSentByTestPlayers) {
    StoredSettings().Set("TestPlayer", 1);
    Launch();
    ReportEvent("qz_pay", {});
    StoredSettings().Delete("TestPlayer");
    EXPECT_EQ(News(), "");
}

TEST_F(Reports, OfRevenueAddUpToACent) {
    Launch();
    News();
    const AdPaidValue half = {.value = 0.005, .source = "shop"};
    ReportAdRevenue(AdMediation::Admob, {});
    ReportAdRevenue(AdMediation::Admob, half);
    EXPECT_EQ(News(), "Ad_Impression_Revenue\nAd_Impression_Revenue\n");
    Restart();
    Launch();
    News();
    ReportAdRevenue(AdMediation::IronSource, half);
    EXPECT_EQ(News(), "ad_impression\nAd_Impression_Revenue\nTotal_Ads_Revenue_001\n");
    EXPECT_FLOAT_EQ(float(last["value"].Real()), 0.01f);
    ReportAdRevenue(AdMediation::Admob, half);
    EXPECT_EQ(News(), "Ad_Impression_Revenue\n");
}

}  // namespace
