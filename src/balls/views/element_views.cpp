// The views of the elements.
#include <fmt/core.h>

#include <algorithm>
#include <array>

#include "assets/animation_controller.h"
#include "assets/particle_pools.h"
#include "assets/sound_base.h"
#include "balls/elements.h"
#include "board/model.h"
#include "board/views/create_ball.h"
#include "board/views/game_res_mgr.h"
#include "board/views/view_kinds.h"
#include "core/device.h"
#include "core/vl_geometry.h"
#include "engine/base/random.h"
#include "engine/clips/clip_player.h"
#include "engine/clips/tween.h"

namespace {

class IceShellElemCtrl final : public ElementCtrl {
public:
    void OnInvisible() override { _elemSprite->SetAlpha(0.549f); }
    void OnVisible() override { _elemSprite->SetAlpha(1); }
    void RemoveElementCtrl() override {
        PlayRemoval();
        Wait(this, 0.25).Then(this, [this] { node->Destroy(); });  // stays visible under the shards
    }
};

class FogShellElemCtrl final : public ElementCtrl {
public:
    void Init() override { node->pictureOrder = 99; }
    bool EleOnWipeNeighbor() override { return RemoveIfWiped(); }
};

// Chain links are rotated along the chain; rotated end pieces have their own sprites.
class FettersElemCtrl final : public ElementCtrl {
public:
    void Init() override {
        constexpr std::array<float, 6> turns = {0, -120, -60, 0, -120, -60};
        node->SetRotation(turns[size_t(_element->ElemConfig().Param()) % turns.size()]);
    }
};

// A shark that opens and closes on alternate rounds, with an occasional idle animation.
class SwitchElemCtrl final : public ElementCtrl {
public:
    void Init() override {
        _switch = dynamic_cast<SwitchElement*>(_element);
        _elemPrefab->Get<AnimatorEvent>()->OnCallback.Add({this, &SwitchElemCtrl::OnAniEventEnd});
        Animation().Sample(State(), 1);
        RestartIdleWait();
    }
    void EleOnInitiative() override {
        if (IsOnScreen()) SoundBase::Play("game_ball_switch");
        _ballCtrl->ShowEffect();
        Animation().Play(State());
        RestartIdleWait();
    }

private:
    const char* State() const { return _switch->IsOpen() ? "Open" : "Close"; }
    Animator& Animation() const { return *_elemPrefab->Get<Animator>(); }
    bool IsOnScreen() const { return Model().CurBallIsInScreen(_ballCtrl->GetCurBall()->Index()); }
    void OnAniEventEnd(const std::string& text) {
        if (text == "shark" && !_switch->IsOpen()) _ballCtrl->ShowStatic();
    }
    void RestartIdleWait() {
        _idle.End();
        if (!_switch->IsOpen() && !Device::ISLow()) _idle = Run(PlaySharkIdleAni());
    }
    Routine PlaySharkIdleAni() {
        for (;;) {
            co_await Seconds(LookRandom().Real(5, 13.3));
            if (IsOnScreen()) Animation().Play("Ani_SharkIdle");
        }
    }
    SwitchElement* _switch = nullptr;
    RoutineHandle _idle;
};

// Wings that carry their ball to another cell instead of letting it fall.
class AircraftElementCtrl final : public ElementCtrl {
public:
    void OnEndStandby() override { Run(DelayStartFly()); }

private:
    Routine DelayStartFly() {
        Clips& wings = *_elemPrefab->Find("Aircraft")->Get<Clips>();
        const Ref<Node> ball = _ballCtrl->node;
        wings.Play("Ani_Aircraft_TakeOff");
        co_await Seconds(0.3);
        ball->order = 60;  // over everything on the board
        MoveToCell(*ball, _ballCtrl->GetBallIndex());
        co_await Seconds(0.2);
        wings.Play("Ani_Aircraft_Flying");
        co_await Seconds(0.5);
        wings.Play("Ani_Aircraft_Landing");
        ball->order.reset();
        _ballCtrl->UpdateBallPos();
    }
    static void MoveToCell(Node& ball, int cell) {
        constexpr float Far = 15;
        const Point from = ball.WorldPosition(), to = CreateBall::Instance->GetSquareByIndex(cell);
        std::vector<Point> path;  // in board space, since the board may rotate meanwhile
        for (const Point& point : VLGeometry::Bezier2Path(from, to)) path.push_back(*ball.Parent()->FromWorld(point));
        MoveAlong(&ball, std::move(path), 0.7 + 0.1 * std::max(Distance(from, to) - Far, 0.0f));
    }
};

// Opens while the aim is beside its ball.
class HemletElementCtrl final : public ElementCtrl {
public:
    void EleOnInitiative() override {
        if (Helmet().IsOpen()) CloseHemlet();
    }
    void Aimed() override {
        _isAimed = true;
        if (!Helmet().IsOpen()) OpenHemlet();
    }
    void CancelAimed() override {
        if (std::exchange(_isAimed, false)) CloseHemlet();
    }
    void LockedAim() override { _isAimed = false; }  // it stays open for the shot

private:
    HemletElement& Helmet() const { return dynamic_cast<HemletElement&>(*_element); }
    Clips& Animation() const { return *_elemPrefab->Find("Hemlet")->Get<Clips>(); }
    void OpenHemlet() {
        Helmet().SetOpenStatus(true);
        Animation().Play("Ani_HemletElement_Open");
    }
    void CloseHemlet() {
        LogGame("CloseHemlet!!!!");
        Helmet().SetOpenStatus(false);
        Animation().Play("Ani_HemletElement_Close");
    }
};

// Hides its ball until it opens at the end of the small round in which it was hit.
class RandGiftElementCtrl final : public ElementCtrl {
public:
    void Init() override {
        _ballCtrl->SetIconHide(true);
        dynamic_cast<RandGiftElement&>(*_element).OnReadyWipe = {this, &RandGiftElementCtrl::OnReadyWipe};
    }
    void OnReadyWipe() override {
        if (!_element->IsWiped() || std::exchange(_isOpening, true)) return;
        _elemPrefab->Get<Clips>()->Play("Open");
        _elemPrefab->Find("GiftBoxroot/GiftBox/Knot")->SetOn(false);
        _elemPrefab->Find("GiftBoxroot/Knot_Eff")->SetOn(true);
    }
    void RemoveElementCtrl() override {
        _ballCtrl->SetIconHide(false);
        ElementCtrl::RemoveElementCtrl();
    }

private:
    bool _isOpening = false;
};

// A stack of buttons; each hit removes one.
class ButtonBallCtrl final : public ElementCtrl {
public:
    void Init() override {
        _button = dynamic_cast<ButtonBall*>(_element);
        _level = _button->GetCurLevel();
        ShowWhitchLevelButton();
        ShowNextLink();
    }
    bool IsRemove() const override { return _button->WipeFlag(); }
    bool EleOnWipeNeighbor() override { return RemoveIfWiped(); }
    void RemoveElementCtrl() override {
        constexpr std::array hits = {"FX_Base_ButtonHit_1st", "FX_Base_ButtonHit_2nd", "FX_Base_ButtonHit_3rd"};
        const size_t hit = _level <= 3 ? size_t(_level) - 1 : 0;
        GameResMgr::PlayEffectAt(*_ballCtrl->node, ParticlePools::Instance->GetParticleEffect(hits[hit]));
        if (IsRemove()) return node->Destroy();
        _level = _button->GetCurLevel();
        ShowWhitchLevelButton();
    }

private:
    void ShowWhitchLevelButton() {
        for (int i = 1; i <= 5; i++) {  // 01 lies below, 02 is the last one; the others lie one over the other
            const bool isShown = i == 1 || (_level <= 1 ? i == 2 : i >= 3 && i <= _level + 1);
            _elemPrefab->Find(fmt::format("Button0{}", i))->SetOn(isShown);
        }
    }
    void ShowNextLink() {  // the thread points to the next one in its link
        const int difference = _button->IsLink() ? _button->GetNextBallDiffIndex() : 0;
        if (difference == 0) return;
        constexpr std::pair<int, float> turns[] = {{1, 180}, {10, 60}, {11, 120}, {-10, 240}, {-11, 300}, {-1, 0}};
        const auto turn = std::ranges::find(turns, difference, &std::pair<int, float>::first);
        const Ref<Node> thread = _elemPrefab->Find("NextLink");
        thread->SetRotation(turn == std::end(turns) ? 0 : turn->second);
        thread->SetOn(true);
    }
    ButtonBall* _button = nullptr;
    int _level = 1;  // as displayed
};

constexpr const char* Unlock = "game_ball_unlock";
const ElementView<IceShellElemCtrl> Ice(BubbleType::IceShell, "game_ball_ice");
const ElementView<FogShellElemCtrl> Fog(BubbleType::FogShell);
const ElementView<FettersElemCtrl> Fetters(BubbleType::LineFetters, Unlock), EndFetters(BubbleType::EndFetters, Unlock);
const ElementView<> OneLock(BubbleType::OneLock, Unlock), LineLock(BubbleType::LineLock, Unlock),
    Angle60Lock(BubbleType::Angle60Lock, Unlock), Angle120Lock(BubbleType::Angle120Lock, Unlock);
const ElementView<SwitchElemCtrl> Switch(BubbleType::OnOffPet);
const ElementView<AircraftElementCtrl> Aircraft(BubbleType::Aircraft);
const ElementView<HemletElementCtrl> Hemlet(BubbleType::Hemlet);
const ElementView<RandGiftElementCtrl> Gift(BubbleType::GiftBall, "game_ball_giftboxopen");
const ElementView<ButtonBallCtrl> Button(BubbleType::ButtonBall);

}  // namespace
