// Wrapper of the first ad network's SDK. At freeze rate Critical it stops loading, but still shows cached ads.
#pragma once
#include <vector>

#include "services/ads/ad_network.h"
#include "services/sdk/admob_sdk.h"

class AdAdmob final : public AdNetwork {
public:
    explicit AdAdmob(std::unique_ptr<AdmobSdk> sdk) : AdNetwork(AdMediation::Admob), _sdk(std::move(sdk)) {}
    void AdMediationInit(AdUserANRRate userANRRate, const RateHandler& onComplete, const RateHandler& onANRRateChanged);
    // Creates a slot for this ad unit. The wrapper owns it.
    AdListener& AddUnit(AdKind kind, std::string unitID, bool isExtraFill = false);

private:
    class Unit;
    std::unique_ptr<AdmobSdk> _sdk;
    std::vector<std::unique_ptr<AdListener>> _units;
};
