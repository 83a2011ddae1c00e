#include "services/ads/ad_admob.h"

#include <utility>

#include "engine/time/clocks.h"
#include "foundation/sdk.h"
#include "services/ads/ad_paid_event.h"

namespace {

constexpr float EventDelay = 0.1f;  // seconds

double Now() {
    return DeviceTime().RealSeconds();
}

void Destroy(std::shared_ptr<AdmobAd>& ad) {
    if (ad) std::exchange(ad, nullptr)->Destroy();
}

}  // namespace

class AdAdmob::Unit final : public AdListener {
public:
    Unit(AdAdmob& network, AdKind kind, std::string id, bool isExtraFill)
        : _network(network), _kind(kind), _id(std::move(id)), _isExtraFill(isExtraFill) {}

    std::string UnitID() const override { return _id; }
    bool IsExtraFill() const override { return _isExtraFill; }
    bool IsLoading() const override { return _isLoading; }
    bool IsReady() const override { return _loaded && _loaded->CanShow() && !IsCachedOutdated(); }
    bool IsPreparingTimeout() const override {
        return _isLoading && Now() - _loadingTime > AdConstant::AdPreparingTimeoutInterval;
    }
    bool IsCachedOutdated() const override {
        return _loaded && _loaded->CanShow() && Now() - _cachedTime > AdConstant::AdCacheOutdatedInterval;
    }

    bool Prepare(bool isMute) override {
        if (_network.Rate() == AdUserANRRate::Critical || IsReady()) return false;
        DropOutdated();
        if (std::exchange(_isLoading, true)) return true;
        _loadingTime = Now();
        SetVolume(isMute);
        _network._sdk->Load(_kind, _id, OnMainThread(this, &Unit::OnLoadEnded, EventDelay));
        return true;
    }

    bool Show(bool isMute, const std::any& userObject) override {
        DropOutdated();
        if (!IsReady()) return false;
        _isLoading = false;
        SetVolume(isMute);
        if (_shown) Destroy(_shown->ad);
        _shown = std::make_shared<Shown>(Shown{std::move(_loaded), userObject});
        const Action onClosed(this, [this, shown = _shown] { OnClosed(*shown); });
        const Action onRewarded(this, [this, shown = _shown] { OnRewarded(*shown); });
        AdmobAd::Events events = {.opened = OnMainThread(this, &Unit::OnCallbackDidOpen, EventDelay),
                                  .openFailed = OnMainThread(this, &Unit::OnCallbackOpenFailed, EventDelay),
                                  .closed = OnMainThread(onClosed, EventDelay)};
        if (_kind == AdKind::Video) events.rewarded = OnMainThread(onRewarded, EventDelay);
        if (AdPaidEvent::Enabled) events.paid = OnMainThread(this, &Unit::OnPaid, EventDelay);
        _shown->ad->Show(std::move(events));
        return true;
    }

private:
    // Kept for each ad, as a reward may arrive while the next one is shown.
    struct Shown {
        std::shared_ptr<AdmobAd> ad;
        std::any userObject;
        bool isRewarded = false, isClosed = false;
    };

    void SetVolume(bool isMute) { _network._sdk->SetApplicationVolume(isMute ? 0 : 1); }

    void DropOutdated() {
        if (!IsCachedOutdated()) return;
        Destroy(_loaded);
        _isLoading = false;
    }

    void OnLoadEnded(std::shared_ptr<AdmobAd> ad) {
        _isLoading = false;
        if (!ad) return OnCallbackLoadFailed();
        if (_loaded != ad) Destroy(_loaded);
        _loaded = std::move(ad);
        _cachedTime = Now();
        OnCallbackDidLoad();
    }

    void OnRewarded(Shown& shown) {
        shown.isRewarded = true;
        CompleteVideo(shown);
    }

    void OnClosed(Shown& shown) {
        shown.isClosed = true;
        if (_kind == AdKind::Interstitial) Destroy(shown.ad);
        CompleteVideo(shown);
        OnCallbackDidClose();
    }

    // The reward and the close come in either order.
    void CompleteVideo(Shown& shown) {
        if (!shown.isRewarded || !shown.isClosed) return;
        shown.isRewarded = shown.isClosed = false;
        OnCallbackCompleted(shown.userObject);
        Destroy(shown.ad);
    }

    void OnPaid(AdmobPaidValue paid) { AdPaidEvent::OnPaidEventAdmob(paid); }

    AdAdmob& _network;
    const AdKind _kind;
    const std::string _id;
    const bool _isExtraFill;
    std::shared_ptr<AdmobAd> _loaded;
    std::shared_ptr<Shown> _shown;  // the last one
    double _loadingTime = 0, _cachedTime = 0;
    bool _isLoading = false;
};

void AdAdmob::AdMediationInit(AdUserANRRate userANRRate, const RateHandler& onComplete,
                              const RateHandler& onANRRateChanged) {
    if (!BeginInit(onComplete, onANRRateChanged)) return;
    _sdk->Init(userANRRate, {OnMainThread(this, &AdAdmob::OnInitCompleted, InitCompletedDelay),
                             OnMainThread(this, &AdAdmob::OnBlockTimeDetected)});
}

AdListener& AdAdmob::AddUnit(AdKind kind, std::string unitID, bool isExtraFill) {
    return *_units.emplace_back(std::make_unique<Unit>(*this, kind, std::move(unitID), isExtraFill));
}
