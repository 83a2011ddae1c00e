#include "rewards/open_gift_view.h"

#include "assets/sound_base.h"
#include "core/log_help.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "rewards/effect_mgr.h"

namespace {

const Registered<OpenGiftView> OpenGiftViewClass("OpenGiftView");

constexpr double TapWait = 5, AutoCollectWait = 2;  // seconds

constexpr struct {
    const char *arise, *open;
} BoxClips[] = {  // by GiftStyle
    {"Ani_GiftArise", "Ani_GiftOpen"},
    {"Ani_SignInGiftUp", "Ani_SignInGiftOpen"},
    {"BlueBox_Arise", "BlueBox_Open"}};

}  // namespace

void OpenGiftView::SetRewards(RewardList rewards) {
    if (!rewards.empty()) _box->rewards = std::move(rewards);
}

void OpenGiftView::StartInit() {
    BaseView::StartInit();
    SetAnyClick(true);
    OnBlackClicked = {this, &OpenGiftView::OnBlankClicked};
    _box->OnIdle = {this, &OpenGiftView::OnArrived};
    _box->OnTapCue = {this, &OpenGiftView::ShowTapOpen};
    _box->OnShowRewards = {this, [this] {
                               if (fields.collectWait > 0) WaitForSeconds(fields.collectWait);
                           }};
    _tap->SetScale(0);
}

void OpenGiftView::OnStart() {
    BaseView::OnStart();
    _box->Play(BoxClips[size_t(style)].arise);
    SoundBase::Play("build_box_fly");
}

void OpenGiftView::OnArrived() {
    if (!IsAutoOpen) return;
    if (fields.autoOpenWait > 0) return WaitForSeconds(fields.autoOpenWait);
    Open();
}

void OpenGiftView::ShowTapOpen() {
    if (IsAutoOpen) return;
    EffectMgr::ShowTapLabel(_tap, 0.5);
    WaitForSeconds(TapWait);
}

void OpenGiftView::WaitForSeconds(double seconds) {
    _wait.Kill();
    _wait = Wait(this, seconds).Then(this, [this, seconds] {
        const bool isCovered = IsFreeze() || !node->IsActive();  // it couldn't close now
        if (isCovered || _box->GiftStatus == GiftType::Opening) return WaitForSeconds(seconds);
        OnBlankClicked();
    });
}

bool OpenGiftView::OnBlankClicked() {
    if (_box->GiftStatus == GiftType::Idle) {
        Open();
    } else if (_box->GiftStatus == GiftType::Opened) {
        Collect();
    }
    return true;
}

void OpenGiftView::Open() {
    SoundBase::Play("build_open_gift");
    _box->SetRewards();
    _box->Play(BoxClips[size_t(style)].open);
    _box->GiftStatus = GiftType::Opening;
    if (!IsAutoOpen) {
        KillTweens(_tap.Get());
        Scale(_tap, 0, 0.58).Then(this, [this] {
            _tap->Get<Text>()->SetKey("^tap_continue");
            EffectMgr::PulseTapLabel(_tap);
        });
    }
    _wait.Kill();
    if (!fields.waitsForTap) WaitForSeconds(IsAutoOpen ? AutoCollectWait : TapWait);
    LogHelp::LogDebug(LogLabel::System, "GiftType.Idle");
}

void OpenGiftView::Collect() {
    _wait.Kill();
    const std::vector<Ref<PropView>> views = _box->TakeRewards();
    OnReceivedRewards();
    FlyRewards(views).Then([landed = OnFlyCompletedEvent] { landed(); }).Then(TakeMainTask());
    OnCloseClicked();
    LogHelp::LogDebug(LogLabel::System, "GiftType.Opened");
}

// If another popup force-closes this one, the opener's callbacks must still run.
void OpenGiftView::OnBeforeRecycle() {
    if (_box->GiftStatus == GiftType::Geting) return;
    OnDidDismiss.Add([received = OnReceivedRewards, landed = OnFlyCompletedEvent] {
        received();
        landed();
    });
}

Tween OpenGiftView::FlyRewards(const std::vector<Ref<PropView>>& views) {
    return EffectMgr::Instance->RunRewardsFly(views);
}
