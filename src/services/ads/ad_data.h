// Saved freeze (ANR) rating of each ad network on this device. After a critical freeze a network is not used for some
// days.
#pragma once
#include "core/keyed_archiver.h"
#include "services/ads/ad_types.h"

class AdData {
public:
    static AdData Load();
    static AdUserANRRate ConvertToANRRate(float blockTime);  // seconds

    AdUserANRRate Rate(AdMediation network) const { return Of(network).rate; }
    double DetectTime(AdMediation network) const { return Of(network).detectTime; }  // when last Critical; Unix seconds
    void SetRate(AdMediation network, AdUserANRRate rate);
    void Save();  // if it has changed

    void EncodeWithCoder(VLEncoder& coder) const;
    void InitWithCoder(const VLDecoder& coder);

private:
    struct Record {
        AdUserANRRate rate{};
        double detectTime = 0;
    };
    const Record& Of(AdMediation network) const { return _records[network == AdMediation::IronSource]; }

    Record _records[2];
    bool _isCoderNeed = false;
};
