#include "services/ads/ad_paid_event.h"

#include <utility>

#include "foundation/saves/file_config.h"
#include "services/firebase_config.h"

namespace {

constexpr const char *EventNameRevenue = "Ad_Impression_Revenue", *EventNameRevenue_001 = "Total_Ads_Revenue_001",
                     *EventParameterCurrencyUSD = "USD";
constexpr const char* Precisions[] = {"UNKNOWN", "ESTIMATED", "PUBLISHER_PROVIDED", "PRECISE"};

struct AdPaidData {
    static constexpr const char* CoderKeyTaichiTroasCache = "1";
    float TaichiTroasCache = 0;  // US dollars not yet sent in a total-revenue event

    void EncodeWithCoder(VLEncoder& coder) const {
        if (TaichiTroasCache != 0) coder.Encode(TaichiTroasCache, CoderKeyTaichiTroasCache);
    }
    void InitWithCoder(const VLDecoder& coder) { TaichiTroasCache = coder.Decode(CoderKeyTaichiTroasCache, 0.f); }
};

struct Loaded : Singleton<Loaded> {
    AdPaidData data = ReadDataFile<AdPaidData>(FileConfigNew::AdPaidDataFile());
};

// An impression that arrives before the analytics service is ready starts the service and is not sent.
bool CanSendEvents() {
    if (!AdPaidEvent::Enabled) return false;
    FirebaseManager::Instance().Init();
    return FirebaseManager::Instance().IsInitialized();
}

void LogEvent(const char* name, const Value::Map& parameters) {
    FirebaseManager::Instance().Analytics().LogEvent(name, parameters);
}

Value::Map Dollars(double value) {
    return {{AppAnalytics::ParameterValue, value}, {AppAnalytics::ParameterCurrency, EventParameterCurrencyUSD}};
}

void LogRevenue(double value, int precision) {
    Value::Map parameters = Dollars(value);
    parameters.push_back(
        {"precisionType", size_t(precision) < std::size(Precisions) ? Precisions[precision] : "Invalid"});
    LogEvent(EventNameRevenue, parameters);
}

void AddToTotal(double value) {
    constexpr float Cent = 0.01f;
    AdPaidData& data = Loaded::Instance().data;
    float total = float(value + double(data.TaichiTroasCache));
    if (total >= Cent) LogEvent(EventNameRevenue_001, Dollars(std::exchange(total, 0)));
    if (std::exchange(data.TaichiTroasCache, total) != total) WriteDataFile(FileConfigNew::AdPaidDataFile(), data);
}

}  // namespace

void AdPaidEvent::OnPaidEventAdmob(AdmobPaidValue paid) {
    if (!CanSendEvents()) return;
    const double value = double(paid.micros) / 1e6;
    LogRevenue(value, paid.precision);
    if (paid.micros != 0) AddToTotal(value);
}

void AdPaidEvent::OnPaidEventIronSource(AdPaidValue paid) {
    if (!CanSendEvents()) return;
    Value::Map parameters = {{AppAnalytics::ParameterAdPlatform, "ironSource"}};
    const std::pair<const char*, std::string_view> texts[] = {{AppAnalytics::ParameterAdSource, paid.AdSource},
                                                              {AppAnalytics::ParameterAdFormat, paid.AdFormat},
                                                              {AppAnalytics::ParameterAdUnitName, paid.AdUnitName}};
    for (const auto& [name, text] : texts) {
        if (!text.empty()) parameters.push_back({name, text});
    }
    parameters.push_back({AppAnalytics::ParameterCurrency, EventParameterCurrencyUSD});
    parameters.push_back({AppAnalytics::ParameterValue, paid.AdValue});
    LogEvent(AppAnalytics::EventAdImpression, parameters);
    LogRevenue(paid.AdValue, 0);
    AddToTotal(paid.AdValue);
}
