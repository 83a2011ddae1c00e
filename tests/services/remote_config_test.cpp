#include "foundation/remote_config/fire_base_helper.h"
#include "foundation/saves/app_info.h"
#include "services/ads/ads_test.h"
#include "services/firebase_config.h"

namespace {

class RemoteConfig : public AdsTest {
protected:
    static FireBaseHelper& remote() { return FireBaseHelper::Instance(); }
    void Serve(const char* json) { WriteFile(SavedFile("remote.json"), json); }
};

TEST_F(RemoteConfig, ServesDefaultsUntilTheFetchIsActivated) {
    Serve(R"({"video_ad_gacha_num": 2, "video_ad_store_coin": "many", "gameinfo_praise_levels": "20, 25,x"})");
    remote().Init();
    EXPECT_EQ(remote().GetIntValue(RemoteVideoAdsKey::GachaAdsNum), 8);
    EXPECT_EQ(remote().GetIntValue(RemoteInterstitialKey::Levels), 0) << "a list is no number";
    EXPECT_EQ(remote().GetStringValue(FirebaseConstant::kConfigKeyAdConsentDisable), "False");
    PlayOn(1);
    EXPECT_EQ(remote().GetIntValue(RemoteVideoAdsKey::GachaAdsNum), 2);
    EXPECT_EQ(remote().GetIntValue(RemoteVideoAdsKey::StoreCoin), 0);
    EXPECT_EQ(remote().GetArrayValue(RemoteGameInfo::PraiseLevels), (std::vector{20, 25, 0}));
    EXPECT_EQ(remote().GetArrayValue(RemoteInterstitialKey::Levels), (std::vector{41, 145, 251}));
    EXPECT_TRUE(remote().GetArrayValue(RemoteGameInfo::JokerRandomBonus).empty());
}

TEST_F(RemoteConfig, IsNotActivatedAfterAFailure) {
    const std::pair<const char*, const char*> Cases[] = {
        {"failed", "{}"}, {"stall", "{}"}, {"ok", "{damaged"}, {"unavailable", "{}"}};
    for (const auto& [option, json] : Cases) {
        Restart();
        SetServiceOption("remote", option);
        Serve(json);
        remote().Init();
        PlayOn(1);
        EXPECT_FALSE(remote().IsActivated()) << option;
    }
    EXPECT_EQ(TakeErrors(), std::vector<std::string>{"Could not resolve all Firebase dependencies: UnavailableOther"});
}

TEST_F(RemoteConfig, TheAdSideReadsOnlyAfterItsOwnStart) {
    SetRemoteValues(Value::Map{{FirebaseConstant::kConfigKeyAdANRUserCoolTime, 0}, {"real", 0.5}, {"switch", true}});
    FirebaseConfig& config = FirebaseConfig::Instance();
    EXPECT_EQ(config.GetAdANRUserCoolTimeHours(), 72);
    EXPECT_EQ(config.GetDoubleForKey("real"), 0);
    EXPECT_FALSE(config.IsUpdatedAdMediationConfig());
    FirebaseManager::Instance().Init();
    PlayOn(1);
    EXPECT_EQ(config.GetAdANRUserCoolTimeHours(), 0);
    EXPECT_EQ(config.GetDoubleForKey("real"), 0.5);
    EXPECT_TRUE(config.GetBoolForKey("switch"));
    EXPECT_TRUE(config.IsUpdatedAdMediationConfig());

    AppRecord().CurrentAppVersionStr = "1.38.0";
    const struct {
        const char* latest;
        bool isNew, isMajor;
    } Cases[] = {{"", false, false}, {"1.38.1", true, false}, {"1.39.0", true, true}, {"1.37.9", false, false}};
    for (const auto& [latest, isNew, isMajor] : Cases) {
        SetRemoteValue(FirebaseConstant::kConfigKeyLatestVersion, latest);
        config.UpdateConfig();
        PlayOn(1);
        EXPECT_EQ(config.IsNewVersionAvailable(false), isNew) << latest;
        EXPECT_EQ(config.IsNewVersionAvailable(true), isMajor) << latest;
    }
}

}  // namespace
