#include "foundation/sdk.h"
#include "services/ads/ad_manager.h"
#include "services/ads/ad_paid_event.h"
#include "services/ads/ads_test.h"
#include "services/firebase_config.h"

namespace {

struct Recorder final : AppAnalytics {
    void LogEvent(std::string_view name, const Value::Map& parameters) override {
        Logged += std::string(name) + PrintJson(parameters) + "\n";
    }
    static inline std::string Logged;
};

class AdRevenue : public AdsTest {
protected:
    AdRevenue() {
        MakeSdk<AppAnalytics> = []() -> std::unique_ptr<AppAnalytics> { return std::make_unique<Recorder>(); };
    }
    ~AdRevenue() override { MakeSdk<AppAnalytics> = _make; }
    static std::string Logged() { return std::exchange(Recorder::Logged, ""); }

private:
    const decltype(MakeSdk<AppAnalytics>) _make = MakeSdk<AppAnalytics>;
};

TEST_F(AdRevenue, AddsUpToACentOverRestarts) {
    AdPaidEvent::OnPaidEventAdmob({900'000, 3});  // lost: it only starts the service
    PlayOn(1);
    AdPaidEvent::OnPaidEventAdmob({7812, 7});
    EXPECT_EQ(Logged(), R"(Ad_Impression_Revenue{"value":0.007812,"currency":"USD","precisionType":"Invalid"})"
                        "\n");
    Restart();
    FirebaseManager::Instance().Init();
    PlayOn(1);
    AdPaidEvent::OnPaidEventIronSource({0.003, "", "", "unit"});
    const std::string logged = Logged();
    EXPECT_TRUE(logged.starts_with(
        R"(ad_impression{"ad_platform":"ironSource","ad_unit_name":"unit","currency":"USD","value":0.003})"
        "\n"
        R"(Ad_Impression_Revenue{"value":0.003,"currency":"USD","precisionType":"UNKNOWN"})"
        "\n"
        R"(Total_Ads_Revenue_001{"value":0.01081)"))
        << logged;
    AdPaidEvent::OnPaidEventAdmob({9000, 1});
    EXPECT_EQ(Logged().find("Total"), std::string::npos);
}

TEST_F(AdRevenue, ComesFromBothNetworksWhileItIsEnabled) {
    SetServiceOption("ads.revenue", "0.5");
    for (const int network : {1, 2}) {
        for (const bool isEnabled : {false, true}) {
            Restart();
            AdPaidEvent::Enabled = isEnabled;
            SetRemoteValue("ad_mediation", network);
            FirebaseManager::Instance().Init();
            AdManager::Instance().PrepareInterstitial();
            PlayOn(4);
            EXPECT_TRUE(AdManager::Instance().ShowInterstitial(true));
            PlayOn(4);
            EXPECT_EQ(Logged().find(R"(Total_Ads_Revenue_001{"value":0.5,)") != std::string::npos, isEnabled);
        }
    }
}

}  // namespace
