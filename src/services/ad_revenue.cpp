#include "services/ad_revenue.h"

#include "core/singleton.h"
#include "foundation/file_config.h"
#include "services/local/local_analytics.h"

namespace {

constexpr float LeastTotal = 0.01f;  // US dollars

struct AdPaidData {
    float total = 0;  // still to be reported
    void EncodeWithCoder(VLEncoder& coder) const {
        if (total != 0) coder.Encode(total, "1");
    }
    void InitWithCoder(const VLDecoder& coder) { total = coder.Decode("1", 0.f); }
};

struct Known : Singleton<Known> {
    AdPaidData data = ReadDataFile<AdPaidData>(FileConfigNew::AdPaidDataFile());
};

}  // namespace

void ReportAdRevenue(AdMediation network, const AdPaidValue& paid) {
    if (network == AdMediation::IronSource) {  // the first network reports these itself
        Value::Map properties = {{"ad_platform", "ironSource"}};
        const std::pair<const char*, const std::string&> texts[] = {
            {"ad_source", paid.source}, {"ad_format", paid.format}, {"ad_unit_name", paid.unitName}};
        for (const auto& [name, text] : texts) {
            if (!text.empty()) properties.push_back({name, text});
        }
        properties.insert(properties.end(), {{"currency", "USD"}, {"value", paid.value}});
        MakeLocalAnalytics()->Track("ad_impression", std::move(properties));
    }
    MakeLocalAnalytics()->Track(
        "Ad_Impression_Revenue",
        Value::Map{{"value", paid.value}, {"currency", "USD"}, {"precisionType", paid.precision}});
    if (paid.value == 0) return;
    AdPaidData& data = Known::Instance().data;
    data.total = float(data.total + paid.value);
    if (data.total >= LeastTotal) {
        MakeLocalAnalytics()->Track("Total_Ads_Revenue_001",
                                    Value::Map{{"value", double(data.total)}, {"currency", "USD"}});
        data.total = 0;
    }
    WriteDataFile(FileConfigNew::AdPaidDataFile(), data);
}
