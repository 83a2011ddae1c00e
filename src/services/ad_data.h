// How badly each advertisement network made this device stand still. One that did so for seconds rests for some days.
#pragma once
#include "core/keyed_archiver.h"
#include "services/ad_network.h"

enum class AdUserANRRate { Unknow, Normal, Slow, Suspected, Critical };
AdUserANRRate ConvertToANRRate(float seconds);  // for which the game stood still

struct AdData {
    struct Record {
        AdUserANRRate rate{};
        double detectTime = 0;  // when it was critical, Unix seconds
        bool Rests() const;
    } admob, ironSource;

    Record& Of(AdMediation network) { return network == AdMediation::IronSource ? ironSource : admob; }
    // The wanted one, unless it rests and the other one doesn't. None: both do.
    AdMediation Choose(AdMediation wanted);
    void SetRate(AdMediation network, AdUserANRRate rate);  // and saves it

    void EncodeWithCoder(VLEncoder& coder) const;
    void InitWithCoder(const VLDecoder& coder);
};
AdData ReadAdData();
