// Local stand-ins for both ad networks. An ad is an AdPage with a countdown.
#include <cmath>

#include "core/vl_string.h"
#include "core/vl_thread.h"
#include "engine/base/log.h"
#include "engine/platform/application.h"
#include "services/local/ad_page.h"
#include "services/local/local_sdks.h"
#include "services/sdk/admob_sdk.h"
#include "services/sdk/iron_source_plugin.h"

namespace {

float LoadTime() {
    return VLString::FloatValue(ServiceOption("ads.delay", "0.9"));
}
float BlockTime() {
    return VLString::FloatValue(ServiceOption("ads.freeze", ""));
}
double Revenue() {
    return VLString::DoubleValue(ServiceOption("ads.revenue", ""));
}
const char* NameOf(AdKind kind) {
    return kind == AdKind::Video ? "video" : "interstitial";
}

void NotifyBlockTime(const std::function<void(float)>& notify) {
    if (BlockTime() > 0) CallLater([notify, seconds = BlockTime()] { notify(seconds); });
}

class LocalAdmobAd final : public AdmobAd {
public:
    LocalAdmobAd(AdKind kind, std::string unit) : _kind(kind), _unit(std::move(unit)) {}
    bool CanShow() const override { return AdOutcome() != "expired"; }
    void Show(Events events) override {
        constexpr int Precise = 3;
        LogDebug("sdk: first show {}", _unit);
        const auto pay = [paid = events.paid] {
            if (paid) paid({std::llround(Revenue() * 1e6), Precise});
        };
        AdPage::Show(_kind, {events.opened, events.openFailed, events.rewarded, events.closed, pay});
    }
    void Destroy() override { LogDebug("sdk: first destroy {}", _unit); }

private:
    AdKind _kind;
    std::string _unit;
};

class LocalAdmob final : public AdmobSdk {
public:
    void Init(AdUserANRRate savedRate, Listener listener) override {
        LogDebug("sdk: first init rate {}", int(savedRate));
        _listener = listener;
        if (AdOutcome() != "offline") CallLater([listener] { listener.onInitCompleted(BlockTime()); });
    }
    void SetApplicationVolume(float volume) override { _volume = volume; }
    void Load(AdKind kind, const std::string& unit, std::function<void(std::shared_ptr<AdmobAd>)> done) override {
        LogDebug("sdk: first load {} volume {}", unit, _volume);
        NotifyBlockTime(_listener.onBlockTimeDetected);
        if (AdOutcome() == "stall") return;
        CallLater([=] { done(AdOutcome() == "none" ? nullptr : std::make_shared<LocalAdmobAd>(kind, unit)); },
                  LoadTime());
    }

private:
    Listener _listener;
    float _volume = 1;
};

class LocalIronSource final : public IronSourcePlugin, public Object {
public:
    void Init(const std::string&, bool enablePaidEvents, bool disableAutoCache, Listener listener) override {
        LogDebug("sdk: second init paid {} auto-cache {}", enablePaidEvents, !disableAutoCache);
        _listener = listener;
        _sendsPaidEvents = enablePaidEvents;
        _reloads = !disableAutoCache;
        if (AdOutcome() == "offline") return CallLater(listener.onInitFailed);
        CallLater([listener] { listener.onInitCompleted(BlockTime()); });
    }
    void SetConsent(bool consent) override { LogDebug("sdk: second consent {}", consent); }
    bool IsLoading(AdKind kind) const override { return _states[size_t(kind)] == State::Loading; }
    bool IsReady(AdKind kind) const override {
        return _states[size_t(kind)] == State::Ready && AdOutcome() != "expired";
    }

    bool Prepare(AdKind kind) override {
        if (IsLoading(kind)) return true;
        LogDebug("sdk: second load {}", NameOf(kind));
        _states[size_t(kind)] = State::Loading;
        NotifyBlockTime(_listener.onBlockTimeDetected);
        if (AdOutcome() != "stall") VLThread::RunOnMainThread({this, [this, kind] { EndLoad(kind); }}, LoadTime());
        return true;
    }

    bool Show(AdKind kind) override {
        if (!IsReady(kind)) return false;
        LogDebug("sdk: second show {}", NameOf(kind));
        _states[size_t(kind)] = State::Empty;
        const AdEvents& events = EventsOf(kind);
        const auto pay = [paid = _listener.onPaidEvent, kind] { paid({Revenue(), "local", NameOf(kind), ""}); };
        AdPage::Show(kind, {events.opened, kind == AdKind::Video ? events.failedToOpen : nullptr, events.completed,
                            events.closed, _sendsPaidEvents ? std::function<void()>(pay) : nullptr});
        if (_reloads) Prepare(kind);
        return true;
    }

private:
    enum class State { Empty, Loading, Ready };

    const AdEvents& EventsOf(AdKind kind) const {
        return kind == AdKind::Video ? _listener.video : _listener.interstitial;
    }
    void EndLoad(AdKind kind) {
        const bool isLoaded = AdOutcome() != "none";
        _states[size_t(kind)] = isLoaded ? State::Ready : State::Empty;
        CallLater(isLoaded ? EventsOf(kind).loaded : EventsOf(kind).failedToLoad);
    }

    Listener _listener;
    State _states[2]{};
    bool _sendsPaidEvents = false, _reloads = false;
};

}  // namespace

std::unique_ptr<AdmobSdk> MakeLocalAdmob() {
    return std::make_unique<LocalAdmob>();
}

std::unique_ptr<IronSourcePlugin> MakeLocalIronSource() {
    return std::make_unique<LocalIronSource>();
}
