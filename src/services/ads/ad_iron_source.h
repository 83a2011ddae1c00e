// Wrapper of the second ad network's plugin. At freeze rate Critical it neither loads nor shows ads.
#pragma once
#include "services/ads/ad_network.h"
#include "services/sdk/consent_platform.h"
#include "services/sdk/iron_source_plugin.h"

class AdIronSource final : public AdNetwork {
public:
    explicit AdIronSource(std::unique_ptr<IronSourcePlugin> plugin)
        : AdNetwork(AdMediation::IronSource), _plugin(std::move(plugin)) {}
    // May be called again after `onFail`.
    void AdMediationInit(const RateHandler& onComplete, const Action& onFail, const RateHandler& onANRRateChanged,
                         bool isAutoCacheDisabled);
    void AdUMPConsent(AdUMPConsentStatus status);
    AdListener& Interstitial() { return _interstitial; }
    AdListener& Video() { return _video; }

private:
    // The plugin handles ad units, timeouts and expiry itself, and has no volume setting.
    class Slot final : public AdListener {
    public:
        Slot(AdIronSource& network, AdKind kind) : _network(network), _kind(kind) {}
        std::string UnitID() const override { return ""; }
        bool IsExtraFill() const override { return false; }
        bool IsPreparingTimeout() const override { return false; }
        bool IsCachedOutdated() const override { return false; }
        bool IsLoading() const override { return _network.IsOpen() && _network._plugin->IsLoading(_kind); }
        bool IsReady() const override { return _network.IsOpen() && _network._plugin->IsReady(_kind); }
        bool Prepare(bool) override { return _network.IsOpen() && !IsReady() && _network._plugin->Prepare(_kind); }
        bool Show(bool, const std::any& userObject) override;
        IronSourcePlugin::AdEvents Events();

    private:
        void OnCompleted();

        AdIronSource& _network;
        const AdKind _kind;
        std::any _userObject, _previousUserObject;  // of the last two ads, until they are rewarded
    };

    bool IsOpen() const { return IsInited() && Rate() != AdUserANRRate::Critical; }
    void OnInitFailed();
    void OnPaidEvent(AdPaidValue paid);

    std::unique_ptr<IronSourcePlugin> _plugin;
    Slot _interstitial{*this, AdKind::Interstitial}, _video{*this, AdKind::Video};
    Action _onInitFailed;
};
