// Both ad networks show a page of the game's own that counts down.
#include <cmath>

#include "core/vl_string.h"
#include "core/vl_thread.h"
#include "engine/base/log.h"
#include "engine/platform/application.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "engine/time/clocks.h"
#include "engine/ui/button.h"
#include "services/local/local_sdks.h"
#include "services/sdk/admob_sdk.h"
#include "services/sdk/iron_source_plugin.h"
#include "services/service_page.h"

namespace {

constexpr float LoadTime = 0.9f, LateReward = 0.2f;  // seconds
constexpr double VideoTime = 5, InterstitialTime = 3, DismissedAfter = 1;

std::string Outcome() {
    return ServiceOption("ads.video", IsDriven() ? "watched" : "");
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

void Later(const std::function<void()>& call, float delay = 0) {
    if (call) VLThread::RunOnMainThread(call, delay);
}

void ReportBlock(const std::function<void(float)>& report) {
    if (BlockTime() > 0) Later([report, seconds = BlockTime()] { report(seconds); });
}

class AdPage final : public ServicePage {
public:
    struct Events {
        std::function<void()> opened, failed, rewarded, closed, paid;
    };

    static void Show(AdKind kind, const Events& events) {
        const Ref<Node> page = Outcome() == "failed" ? nullptr : Open("View/AdPage");
        if (!page) return Later(events.failed);
        page->Get<AdPage>()->Begin(kind, events);
        Later(events.opened);
        Later(events.paid);
    }

    void OnFrame() override {
        if (_left <= 0) return;  // it stays until the player closes it
        _left -= GameTime().unscaledDelta;
        ShowTime();
        const std::string outcome = Outcome();
        if (outcome == "dismissed" && _left < VideoTime - DismissedAfter) return End();
        if (_left > 0) return;
        _time->node->SetOn(false);
        _done->SetOn(true);
        if (_isVideo) Later(_events.rewarded, outcome == "late" ? LateReward : 0);
        if (!outcome.empty()) End();
    }

    bool OnEscapeClick() override {
        End();
        return true;
    }

private:
    void Begin(AdKind kind, const Events& events) {
        _events = events;
        _isVideo = kind == AdKind::Video;
        _left = _isVideo ? VideoTime : InterstitialTime;
        _reward->SetOn(_isVideo);
        _close->onClick.Add({this, &AdPage::End});
        ShowTime();
    }
    void ShowTime() { _time->SetText(std::to_string(int(std::ceil(_left)))); }
    void End() {
        Later(_events.closed);
        Close();
    }

    Part<Text> _time{this, "Time/Number"};
    Part<Node> _done{this, "Time/Done"}, _reward{this, "Reward"};
    Part<Button> _close{this, "Close"};
    Events _events;
    bool _isVideo = false;
    double _left = 0;  // seconds
};
const Registered<AdPage> AdPageClass("AdPage");

class LocalAdmobAd final : public AdmobAd {
public:
    LocalAdmobAd(AdKind kind, std::string unit) : _kind(kind), _unit(std::move(unit)) {}
    bool CanShow() const override { return Outcome() != "expired"; }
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
        if (Outcome() != "offline") Later([listener] { listener.onInitCompleted(BlockTime()); });
    }
    void SetApplicationVolume(float volume) override { _volume = volume; }
    void Load(AdKind kind, const std::string& unit, std::function<void(std::shared_ptr<AdmobAd>)> done) override {
        LogDebug("sdk: first load {} volume {}", unit, _volume);
        ReportBlock(_listener.onBlockTimeDetected);
        if (Outcome() == "stall") return;
        Later([=] { done(Outcome() == "none" ? nullptr : std::make_shared<LocalAdmobAd>(kind, unit)); }, LoadTime);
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
        _reportsPaid = enablePaidEvents;
        _reloads = !disableAutoCache;
        if (Outcome() == "offline") return Later(listener.onInitFailed);
        Later([listener] { listener.onInitCompleted(BlockTime()); });
    }
    void SetConsent(bool consent) override { LogDebug("sdk: second consent {}", consent); }
    bool IsLoading(AdKind kind) const override { return _states[size_t(kind)] == State::Loading; }
    bool IsReady(AdKind kind) const override { return _states[size_t(kind)] == State::Ready && Outcome() != "expired"; }

    bool Prepare(AdKind kind) override {
        if (IsLoading(kind)) return true;
        LogDebug("sdk: second load {}", NameOf(kind));
        _states[size_t(kind)] = State::Loading;
        ReportBlock(_listener.onBlockTimeDetected);
        if (Outcome() != "stall") VLThread::RunOnMainThread({this, [this, kind] { EndLoad(kind); }}, LoadTime);
        return true;
    }

    bool Show(AdKind kind) override {
        if (!IsReady(kind)) return false;
        LogDebug("sdk: second show {}", NameOf(kind));
        _states[size_t(kind)] = State::Empty;
        const AdEvents& events = EventsOf(kind);
        const auto pay = [paid = _listener.onPaidEvent, kind] { paid({Revenue(), "local", NameOf(kind), ""}); };
        AdPage::Show(kind, {events.opened, kind == AdKind::Video ? events.failedToOpen : nullptr, events.completed,
                            events.closed, _reportsPaid ? std::function<void()>(pay) : nullptr});
        if (_reloads) Prepare(kind);
        return true;
    }

private:
    enum class State { Empty, Loading, Ready };

    const AdEvents& EventsOf(AdKind kind) const {
        return kind == AdKind::Video ? _listener.video : _listener.interstitial;
    }
    void EndLoad(AdKind kind) {
        const bool isLoaded = Outcome() != "none";
        _states[size_t(kind)] = isLoaded ? State::Ready : State::Empty;
        Later(isLoaded ? EventsOf(kind).loaded : EventsOf(kind).failedToLoad);
    }

    Listener _listener;
    State _states[2]{};
    bool _reportsPaid = false, _reloads = false;
};

}  // namespace

std::unique_ptr<AdmobSdk> MakeLocalAdmob() {
    return std::make_unique<LocalAdmob>();
}

std::unique_ptr<IronSourcePlugin> MakeLocalIronSource() {
    return std::make_unique<LocalIronSource>();
}
