#include "rewards/open_gift_view.h"

#include "assets/sound_base.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "engine/time/clocks.h"
#include "rewards/fly_rewards.h"
#include "ui/ui_mgr.h"

namespace {

const Registered<OpenGiftView> OpenGiftViewClass("OpenGiftView");

constexpr double Patience = 5, AutoPatience = 2, Endless = 1e9;  // seconds until it goes on by itself

}  // namespace

// On the box: its clips tell how far they are.
class OpenGift final : public Component {
public:
    void EnterIdle() { View()->_isThere = true; }
    void ShowTapOpen() {
        if (!View()->isAutoOpen) View()->Pulse();
    }
    void ShowRewards() {
        const size_t count = View()->_views.size();
        if (count == 0) return;
        View()->_outNode->node->SetOn(true);
        View()->_outNode->Play(std::to_string(count) + "_Items");
    }
    void EnterOpened() { View()->_isOpened = true; }

private:
    Ref<OpenGiftView> View() const { return node->GetAbove<OpenGiftView>(); }
};

namespace {

const Registered<OpenGift> OpenGiftClass("OpenGift");
const Operation<OpenGift> Idle("EnterIdle", &OpenGift::EnterIdle);
const Operation<OpenGift> Tap("ShowTapOpen", &OpenGift::ShowTapOpen);
const Operation<OpenGift> Rewards("ShowRewards", &OpenGift::ShowRewards);
const Operation<OpenGift> Opened("EnterOpened", &OpenGift::EnterOpened);

}  // namespace

void OpenGiftView::StartInit() {
    BaseView::StartInit();
    SetAnyClick(true);
    OnBlackClicked = {this, [this] { return _isTapped = true; }};
    _tap->SetScale(0);
}

void OpenGiftView::OnStart() {
    BaseView::OnStart();
    Run(Show());
}

void OpenGiftView::Pulse() {
    KillTweens(_tap.Get());
    _tap->SetScale(0);
    Scale(_tap, 1, 0.5).Ease(Ease::OutBack).Then(this, [this] { Scale(_tap, 1.1f, 0.7).Yoyo(); });
}

Routine OpenGiftView::Wait(double seconds) {
    _isTapped = false;
    const double end = GameTime().now + seconds;
    co_await Until([&] { return _isTapped || GameTime().now >= end; });
}

Routine OpenGiftView::Show() {
    const bool isBlue = style == GiftStyle::Blue;
    _giftBox->Play(isBlue ? "Ani_SignInGiftUp" : "Ani_GiftArise");
    SoundBase::Play("build_box_fly");
    co_await Until([this] { return _isThere; });
    if (!isAutoOpen) co_await Wait(Patience);

    SoundBase::Play("build_open_gift");
    KillTweens(_tap.Get());
    Scale(_tap, 0, 0.3);
    _views = PropView::ShowList(_outNode->node, _rewards);
    ShowCounters(this, _views, OnReceivedRewards.Size() == 0);
    _giftBox->Play(isBlue ? "Ani_SignInGiftOpen" : "Ani_GiftOpen");
    co_await Until([this] { return _isOpened; });
    if (!isAutoOpen) {
        _tap->Get<Text>()->SetKey("^tap_continue");
        Pulse();
    }
    co_await Wait(isAutoOpen ? AutoPatience : isPatient ? Endless : Patience);

    KillTweens(_tap.Get());
    _tap->SetOn(false);
    TouchBlock block = BlockTouches();
    OnReceivedRewards();
    _outNode->Stop();
    co_await FlyRewards(_views, PopMask);
    block.Release();
    OnDidDismiss.Add({[landed = OnLanded] { landed(); }});
    OnCloseClicked();
}
