// Stands in for both advertisement networks with a page of the game's own that counts down. The service option
// "ads.video" says how one ends: "watched", "dismissed" too soon, "failed" to open; with "none" none can be loaded,
// with "offline" the network doesn't even start. In a window the player decides.
#include <cmath>

#include "core/vl_thread.h"
#include "engine/platform/application.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "engine/time/clocks.h"
#include "engine/ui/button.h"
#include "services/ad_network.h"
#include "services/service_page.h"

namespace {

constexpr float StartTime = 0.5f, LoadTime = 1, AnswerTime = 0.1f;  // seconds
constexpr double VideoTime = 5, InterstitialTime = 3, PatienceOfDismissal = 1;

std::string Outcome() {
    return ServiceOption("ads.video", IsDriven() ? "watched" : "");
}

class AdPage final : public ServicePage {
public:
    void Begin(AdKind kind, const AdShow& show) {
        _show = show;
        _isVideo = kind == AdKind::Video;
        _left = _isVideo ? VideoTime : InterstitialTime;
        _reward->SetOn(_isVideo);
        _close->onClick.Add({this, &AdPage::End});
        ShowTime();
        VLThread::RunOnMainThread(show.opened, AnswerTime);
    }

    void OnFrame() override {
        if (_left <= 0) return;  // the player has seen it all and may look on
        _left -= GameTime().unscaledDelta;
        ShowTime();
        const std::string outcome = Outcome();
        if (outcome == "dismissed" && _left < VideoTime - PatienceOfDismissal) return End();
        if (_left > 0) return;
        _time->node->SetOn(false);
        _done->SetOn(true);
        if (_isVideo) _show.rewarded();
        if (!outcome.empty()) End();
    }

    bool OnEscapeClick() override {
        End();
        return true;
    }

private:
    void ShowTime() { _time->SetText(std::to_string(int(std::ceil(_left)))); }
    void End() {
        VLThread::RunOnMainThread(_show.closed, AnswerTime);
        Close();
    }

    Part<Text> _time{this, "Time/Number"};
    Part<Node> _done{this, "Time/Done"}, _reward{this, "Reward"};
    Part<Button> _close{this, "Close"};
    AdShow _show;
    bool _isVideo = false;
    double _left = 0;  // seconds
};

class LocalAdNetwork final : public AdNetwork {
public:
    void Start(Delegate<void(bool, float)> done) override {
        VLThread::RunOnMainThread([done] { done(Outcome() != "offline", 0); }, StartTime);
    }
    void Load(AdKind, const std::string&, Delegate<void(bool)> done) override {
        VLThread::RunOnMainThread([done] { done(Outcome() != "none"); }, LoadTime);
    }
    void Show(AdKind kind, const std::string&, bool, const AdShow& show) override {
        const Ref<Node> page = Outcome() == "failed" ? nullptr : ServicePage::Open("View/AdPage");
        if (page) {
            page->Get<AdPage>()->Begin(kind, show);
            VLThread::RunOnMainThread({this, [this] { OnPaid({}); }}, AnswerTime);  // a page of our own earns nothing
        } else {
            VLThread::RunOnMainThread(show.failed, AnswerTime);
        }
    }
    void SetConsent(bool) override {}  // every player sees the same
};

const Registered<AdPage> AdPageClass("AdPage");

}  // namespace

std::unique_ptr<AdNetwork> MakeAdNetwork(AdMediation) {
    return std::make_unique<LocalAdNetwork>();
}
