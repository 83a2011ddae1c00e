// The lucky wheel (turntable) popup and its home icon. Each rewarded video buys a spin and fills a bar; the fifth opens
// a gift.
#include <cmath>

#include "assets/sound_base.h"
#include "core/event_bus.h"
#include "core/log_help.h"
#include "core/time_util.h"
#include "engine/clips/clip_player.h"
#include "engine/graphics/image.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/scene/signal.h"
#include "engine/time/clocks.h"
#include "events/video_machines/turntable_prize.h"
#include "events/video_machines/video_machine.h"
#include "foundation/saves/setting_data.h"
#include "foundation/saves/user_module.h"
#include "home/arrival/home_task.h"
#include "rewards/area_effect.h"
#include "rewards/effect_mgr.h"
#include "rewards/got_rewards_effect.h"
#include "rewards/open_gift_view.h"
#include "rewards/prop_view.h"
#include "rewards/rewards_view.h"
#include "services/ads/ads_mgr.h"
#include "ui/popups/blank_click.h"
#include "ui/popups/ui_mgr.h"

namespace {

constexpr int Bars = 5;
constexpr double BarTime = 0.5;  // seconds

TurntablePrize PaySpin(const Action& countVideo) {
    const TurntablePrize prize = Turntable::GetRandomID(Ads().TurnProgress, User().Level);
    LogHelp::LogDebug(LogLabel::TurnTable, "PropId: {}Nums: {}", NameOf(prize.id), prize.num);
    countVideo();
    Turntable::RewardEffect(prize);
    return prize;
}

class TurntableView final : public VideoMachineView {
public:
    TurntableView() : VideoMachineView({"Ani_TurnTableOpen", 0.65}, {"FX_UI_TurntableExit", 0.5}) {}

    void StartInit() override {
        BaseView::StartInit();
        InitButton("TopTile/Help",
                   [] { UIMgr::Instance->PopView("HelpTurntable", PopType::Overlay, PopupStyle::None); });
        InitButton("TopTile/Close", [this] { OnCloseClicked(); });
        InitButton("Main/Bottom/Gift", [this] { EffectMgr::OpenTip(_tip, _gift); });
        PropView::ShowList(_giftPreview, TurntableGiftRewards);
        OnBlackClicked = {this, [this] { return _tip->IsOn() && _tip->GetBelow<BlankClick>()->OnBlackClicked(); }};
        EnumEvent::Register(EventDefine::ANewDay, {this, &TurntableView::OnNewDay});
    }

    void OnEnable() override {  // it may have been closed in mid-spin
        EndSpin();
        _wedge->SetOn(false);
        _flyStar->SetOn(false);
        InitEnergy();
    }

    void FreezeOperation() override {
        SetButtonsInteractable(false);
        LogHelp::LogDebug(LogLabel::TurnTable, "ForbidAllOperation");
    }
    void RecoverOperation() override {
        SetButtonsInteractable(true);
        LogHelp::LogDebug(LogLabel::TurnTable, "RecoverAllOperation");
    }

    // --- Clip events
    void PlayAniTurn() { _main->Play("Ani_TurnTableTurn"); }
    void StartTurnIdle() { _clips->Play("Ani_TurnTableIdle"); }
    void TurnAnimatorEventReOpr() {
        ChangeViewState(ViewState::Normal);
        JudgeGetSuperGift();  // the player left without claiming it
    }
    void ExitView() {
        MainTaskCallBack();
        LogHelp::LogDebug(LogLabel::TurnTable, "ExitView!!!!");
    }

private:
    void SetButtonsInteractable(bool isOn) {
        for (const Ref<Button>& button : {_close.Get(), _help.Get(), _gift.Get(), _watch.Get()})
            button->interactable = isOn;
    }

    void OnLeave() override {
        _main->Stop();  // its clip event would replace the exit clip with the idle clip
        EffectMgr::CloseTip(_tip);
    }

    PropID Pay(const Action& countVideo) override {
        _prize = PaySpin(countVideo);
        return _prize.id;
    }

    Routine Turn() override {
        co_await Spin();
        LogHelp::LogDebug(LogLabel::TurnTable, "FinishTurn");
        Ads().SetTurnTime();  // the cooldown starts here
        _adsBtn->OnResetStatus();
        co_await ShowRewardPanel();
        if (_prize.id == PropID::Gold) FlyGold({0, 0}, _prize.num);
        _wedge->SetOn(false);
        co_await TurnTableCallBack();
    }

    // After the prize is collected, a star flies to the next bar and fills it.
    Routine TurnTableCallBack() {
        const int bar = (Ads().TurnProgress + Bars - 1) % Bars;
        co_await FlyStar(bar);
        FillBar(bar, 0, 1);
        co_await Seconds(BarTime);
        co_await Until([] { return !AreRewardsFlying(); });  // the gift's curtain would hide the last coins
        JudgeGetSuperGift();
    }

    // Accelerates, holds full speed, then eases out onto the prize. The lights' clip speed follows. The last degrees
    // take almost a second, so the slot lights up before.
    Routine Spin() {
        constexpr double SpeedUpTime = 1, FullTime = 3;
        constexpr float MaxSpeed = 1500, Decelerate = 3;  // degrees per second; fraction per second
        constexpr float Faster = 0.5f, Slower = -1.3f;    // change of the lights' clip speed per second
        constexpr float Settled = 10;                     // degrees before the prize
        SoundBase::Play("wheel_turn");
        _button->SetOn(true);
        _pointer->Play("FX_UI_Pointer");
        StartTurnIdle();
        for (double time = 0; time < FullTime;) {
            co_await NextFrame();
            const double step = GameTime().delta;
            time += step;
            const double speed = std::min(time / SpeedUpTime, 1.) * MaxSpeed;
            _table->SetRotation(_table->Rotation() - float(speed * step));
            BlurAt(speed);
            _clips->speed += Faster * float(step);
        }
        const float end = -45.f * float(_prize.slot);
        float angle = GetTempAngle();
        while (std::abs(angle - end) > 1) {
            angle += (end - angle) * std::min(float(GameTime().delta) * Decelerate, 1.f);
            _table->SetRotation(angle);
            BlurAt(std::abs(end - angle) * Decelerate);
            _clips->speed += Slower * float(GameTime().delta);
            if (std::abs(angle - end) < Settled) _wedge->SetOn(true);
            co_await NextFrame();
        }
        EndSpin();
    }

    // Fast wedges would flicker, which can trigger seizures: a blurred disc hides them at more than three flashes a
    // second, that is 270 degrees.
    void BlurAt(double degreesPerSecond) {
        constexpr double Slower = 10;  // at most 1.25 of the disc's three soft sectors pass in a second
        _blur->SetAlpha(std::clamp(float(degreesPerSecond - 150) / 120, 0.f, 1.f));
        _blur->node->SetRotation(_blur->node->Rotation() - float(degreesPerSecond / Slower * GameTime().delta));
    }

    float GetTempAngle() const { return std::fmod(360 - std::fmod(_table->Rotation(), 360.f), 360.f); }

    void EndSpin() {
        _clips->speed = 1;
        _pointer->Stop();
        _pointer->Sample("FX_UI_Pointer");
        _button->SetOn(false);
        BlurAt(0);
    }

    Routine ShowRewardPanel() {
        LogHelp::LogDebug(LogLabel::TurnTable, "ShowRewardPanel!!");
        const auto panel = UIMgr::Instance->Open<RewardsView>("RewardsView", PopType::Overlay, PopupStyle::None);
        if (!panel) co_return;
        Signal collected;
        if (_prize.slot == TurntablePrize::SuperSlot) {
            panel->UpdateSuperGift(_prize.id, _prize.num, collected.Raiser());
        } else {
            panel->UpdateRewards(_prize.id, _prize.num, collected.Raiser());
        }
        co_await collected.Wait();
    }

    void FlyGold(Point start, int amount) {
        const Ref<Node> icon = Counter()->IconGo();
        const FlyTarget atRest = {icon, icon->WorldPosition() - Point{_topNode->At().x / 100, 0}};
        SlideCounter(true);
        const Tween coins = AreaEffect::Instance->GoldEffectPopUITurnTable(start, atRest, amount);
        EffectMgr::BlockDuring(Input::Touches, coins).Then(this, [this] { SlideCounter(false).Delay(0.6); });
        UpdateCounters(PropID::Gold);  // the home's, too
    }

    // --- Progress to the five-spin gift

    Ref<Image> Bar(int index) const { return _bottom->Find("Energy" + std::to_string(index + 1))->Get<Image>(); }

    void InitEnergy() {
        const int filled = Ads().IsTurnGiftDue() ? Bars : Ads().TurnProgress % Bars;
        for (int i = 0; i < Bars; i++) Bar(i)->fields.fill.amount = i < filled ? 1 : 0;
    }

    void OnNewDay() {
        // A running spin is counted already, but its star has yet to fill the bar. A gift on offer has emptied them.
        if (!IsFreeze() && !Ads().IsTurnGiftDue()) InitEnergy();
    }

    Tween FillBar(int index, float from, float to) {
        const Ref<Image> bar = Bar(index);
        return TweenValue(bar, from, to, BarTime, [bar](float amount) { bar->fields.fill.amount = amount; })
            .Ease(Ease::Linear);
    }

    Routine FlyStar(int bar) {
        const Point end = Bar(bar)->node->WorldPosition();
        _flyStar->SetPosition({0, 0});
        _flyStar->SetOn(true);
        co_await MoveWorld(_flyStar, end, 0.8).Ease(Ease::InQuad);
        Wait(this, 0.2).Then(this, [this] { _flyStar->SetOn(false); });
        EffectMgr::Instance->CreateSparks("Other/GetSparks_Tiny_OverUI.prefab", end);
    }

    void JudgeGetSuperGift() {
        if (Ads().IsTurnGiftDue()) PopGift();
    }

    void PopGift() {
        const auto gift = UIMgr::Instance->Open<OpenGiftView>("TurntableGift", PopType::Overlay, PopupStyle::None);
        if (gift) {
            const auto fly = [this, coins = gift->node->Find("GiftBox/OutNode/1")] {
                if (!node->IsActive()) return UpdateCounters(PropID::Gold);  // another popup replaced both
                FlyGold(coins ? coins->WorldPosition() : Point(), TurntableGiftRewards[0].count);
            };
            gift->OnReceivedRewards.Add({this, fly});
        }
        const Tween draining = Sequence(this);
        for (int i = Bars - 1; i >= 0; i--) draining.Append(FillBar(i, 1, 0));
    }

    Part<Clips> _main{this, "Main"}, _pointer{this, "Main/Pointer"};
    Part<Node> _table{this, "Main/MainTable"}, _wedge{this, "Main/Wedge"};
    Part<Node> _bottom{this, "Main/Bottom"}, _tip{this, "Main/Bottom/Gift/TipRoot"};
    Part<Node> _giftPreview{this, "Main/Bottom/Gift/TipRoot/Preview/Rewards"};
    Part<Image> _blur{this, "Main/Blur"};
    Part<Button> _gift{this, "Main/Bottom/Gift"}, _watch{this, "StartTurnBtn/WatchBtn"};
    Part<Button> _close{this, "TopTile/Close"}, _help{this, "TopTile/Help"};
    Part<WatchAdsBtn> _adsBtn{this, "StartTurnBtn"};
    Part<Node> _button{this, "StartTurnBtn/WatchGrayBtn"}, _flyStar{this, "FlyStar"};
    TurntablePrize _prize{};
};
const Registered<TurntableView> TurntableViewClass("TurntableView");
const Operation<TurntableView> TurntableViewOperations[] = {
    {"PlayAniTurn", &TurntableView::PlayAniTurn},
    {"TurnAnimatorEventReOpr", &TurntableView::TurnAnimatorEventReOpr},
    {"ExitView", &TurntableView::ExitView}};

// On the "Main" node: forwards its clip event to the popup.
class TurnTableMain final : public Component {
public:
    void MainAnimationEvent() { node->GetAbove<TurntableView>()->StartTurnIdle(); }
};
const Registered<TurnTableMain> TurnTableMainClass("TurnTableMain");
const Operation<TurnTableMain> MainEvent("MainAnimationEvent", &TurnTableMain::MainAnimationEvent);

class TurnTableAdsBtn final : public VideoMachineBtn {
public:
    TurnTableAdsBtn()
        : VideoMachineBtn(FreeVideo::Turntable, TAVideoAdScene::LuckySpin,
                          [](const Action& countVideo) { return PaySpin(countVideo).id; }) {}
};
const Registered<TurnTableAdsBtn> TurnTableAdsBtnClass("TurnTableAdsBtn");

// --- The home icon

constexpr HomePopup Popup = {"Turntable", PopType::CloseAll, PopupStyle::Custom};

class TurntableButton final : public VideoMachineIcon {
public:
    TurntableButton() : VideoMachineIcon(FreeVideo::Turntable, Popup) {}

private:
    void OnReady(bool isReady) override { _animator->SetFlag("BtnStop", !isReady); }
    Part<Animator> _animator{this, ""};
};
const Registered<TurntableButton> TurntableButtonClass("TurntableButton");

bool IsWheelWanted() {
    const int64_t now = TimeUtil::Now();
    return AdsMgr::Instance().IsVideoReady() && Ads().HasLeft(FreeVideo::Turntable) && now >= Ads().NextTurnTime &&
           now >= Setting().TurnTablePopTime;
}

void RestUntilTomorrow() {
    Setting().SetTurntablePopTime(TimeUtil::Tomorrow());
}

const HomeTask MainTaskTurnTable(EMainTaskType::TurnTable, IsWheelWanted, Popup, {.dismissed = RestUntilTomorrow});

}  // namespace
