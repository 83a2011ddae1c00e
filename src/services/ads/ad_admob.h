// The wrapper of the first ad network. At rate Critical it loads nothing more, but still shows what it has.
#pragma once
#include <vector>

#include "services/ads/ad_network.h"
#include "services/sdk/admob_sdk.h"

class AdAdmob final : public AdNetwork {
public:
    explicit AdAdmob(std::unique_ptr<AdmobSdk> sdk) : AdNetwork(AdMediation::Admob), _sdk(std::move(sdk)) {}
    void AdMediationInit(AdUserANRRate userANRRate, const RateHandler& onComplete, const RateHandler& onANRRateChanged);
    // A new slot for this ad unit, which lives as long as the wrapper.
    AdListener& AddUnit(AdKind kind, std::string unitID, bool isExtraFill = false);

private:
    class Unit;
    std::unique_ptr<AdmobSdk> _sdk;
    std::vector<std::unique_ptr<AdListener>> _units;
};
