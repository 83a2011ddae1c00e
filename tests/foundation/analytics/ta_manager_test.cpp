#include "foundation/analytics/ta_manager.h"

#include "engine/platform/settings.h"
#include "foundation/analytics/ta_data.h"
#include "foundation/saves/file_config.h"
#include "support/player_test.h"
#include "support/recorded_reports.h"

namespace {

class Analytics : public PlayerTest {
protected:
    static void Launch(int level = 1) { TAManager::AppLaunch(true, VLLanguageType::English, level, 0); }
    void StartAgain() {
        Restart();
        reports.Attach();
    }
    RecordedReports reports;
};

TEST_F(Analytics, StartsSendOnlyWhatHasChanged) {
    TAManager::AppResume();
    Launch();
    EXPECT_EQ(reports.Take(),
              "set_once qz_channel\nset_once qz_is_previous\nset_once qz_first_game_time\nset qz_unlock_level\n"
              "set qz_language\nset qz_coins\nset qz_last_game_time\nqz_app_start\n");
    EXPECT_EQ(PrintJson(reports["qz_app_start"]), R"({"is_first_time":true,"is_resume":false})");
    StartAgain();
    Launch(7);
    EXPECT_EQ(reports.Take(), "set qz_unlock_level\nqz_app_start\n");

    const std::pair<double, const char*> Breaks[] = {
        {100, ""}, {400, "qz_app_start\n"}, {86400, "set qz_last_game_time\nqz_app_start\n"}};
    for (const auto& [seconds, sent] : Breaks) {
        clock->Advance(seconds);
        TAManager::AppResume();
        EXPECT_EQ(reports.Take(), sent) << seconds;
    }
}

TEST_F(Analytics, EventsBringTheirUserProperties) {
    Launch();
    reports.Take();
    for (const char* sent : {"set qz_unlock_level\nset qz_coins\nqz_level_end\n", "qz_level_end\n"}) {
        TAManager::LevelEnd({TALevelType::Main, 4}, 90, 4);
        EXPECT_EQ(reports.Take(), sent);
    }
    EXPECT_EQ(PrintJson(reports["qz_level_end"]), R"({"level_type":1,"level_id":4})");
    TAManager::LevelEnd({TALevelType::Treasure, 9}, 90, 9);
    EXPECT_EQ(reports.Take(), "qz_tc_level_end\n");

    for (const char* sent : {"set_once qz_is_video_completed\nqz_video_completed\n", "qz_video_completed\n"}) {
        TAManager::VideoAdCompleted({TAVideoAdScene::FreeLife, 1});
        EXPECT_EQ(reports.Take(), sent);
    }

    TAManager::Pay({.ProductID = 301, .IsFirstPay = true, .PriceInUSD = 1.99f, .UserCoins = 120});
    EXPECT_EQ(reports.Take(),
              "add qz_pay_total\nadd qz_pay_times\nset_once qz_first_pay_level\nset_once qz_first_pay_time\n"
              "set_once qz_first_pay_product\nset qz_last_pay_level\nset qz_last_pay_time\nset qz_coins\nqz_pay\n");
    EXPECT_EQ(reports["qz_coins"].Int(), 120);
    TAManager::Pay({.ProductID = 301, .UserCoins = 120});
    EXPECT_EQ(reports.Take(), "set qz_last_pay_level\nset qz_last_pay_time\nqz_pay\n");

    for (const ABTestTag tag : {ABTestTag::Race_Open, ABTestTag::Race_Open, ABTestTag::None, ABTestTag::Unknow}) {
        TAManager::ABTestStart(tag);
    }
    TAManager::ResetStartUseTime();
    EXPECT_EQ(reports.Take(), "set qz_ab_test\nremove qz_start_use_time\n");

    TAManager::CakePackOpen({401, 30, 86400});
    EXPECT_EQ(reports["qz_sweet_sale_open"]["end_date"].Text(), "1970-01-02 00:00:00Z");
}

TEST_F(Analytics, EmptyEventsAreDropped) {
    TAManager::CoinsChanged({TACoinBonus::Pay, 0});
    TAManager::AttireCoinsChanged({TAAttireCoinConsume::BuyNewClothes, 0});
    TAManager::CollectUpgrade({ElementCollectType::Tomato, 1, 1, 0});
    TAManager::ExceptionReport({});
    TAManager::SetStartUseTime(0);
    TAManager::CoinsChanged({TACoinConsume::RefillLives, 5});
    EXPECT_EQ(reports.Take(), "qz_coins_consume\n");
}

TEST_F(Analytics, DamageFoundWhileLoadingFollowsTheLaunch) {
    Launch();
    Restart();
    TAManager::ExceptionReport({TAExceptionCode::ArchiveDamage});
    reports.Take();
    reports.Attach();
    Launch();
    EXPECT_EQ(reports.Take(), "qz_app_start\nqz_exception\n");
}

TEST_F(Analytics, TestPlayersSendNothing) {
    StoredSettings().Set("TestPlayer", 1);
    StartAgain();
    Launch();
    TAManager::Pay({});
    TAManager::RaceStart(RaceChallengeType::AirShip, 1);
    StoredSettings().Delete("TestPlayer");
    EXPECT_EQ(reports.Take(), "");
}

TEST_F(Analytics, ItsRecordIsFoundInTheOldFolder) {
    std::filesystem::create_directories(ApplicationHelper::PersistentDataPath());
    VLKeyedArchiver::ArchiveObjectToFile(TAData{.IsVideoCompleted = true}, FileConfigOld::TADataFile());
    StartAgain();
    TAManager::VideoAdCompleted({});
    EXPECT_EQ(reports.Take(), "qz_video_completed\n");
}

}  // namespace
