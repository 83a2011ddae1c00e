// What lies over a ball and does more than lie there.
#include <fmt/core.h>

#include <algorithm>
#include <array>

#include "assets/animation_controller.h"
#include "assets/particle_pools.h"
#include "assets/sound_base.h"
#include "balls/elements.h"
#include "board/game_base.h"
#include "board/game_type.h"
#include "board/views/game_res_mgr.h"
#include "board/views/view_kinds.h"
#include "core/device.h"
#include "engine/base/random.h"
#include "engine/clips/clip_player.h"

namespace {

GameBase& Model() {
    return GameTypeMgr::Instance().GameModel();
}

class IceShellElemCtrl final : public ElementCtrl {
public:
    void OnInvisible() override { _elemSprite->SetAlpha(0.55f); }
    void OnVisible() override { _elemSprite->SetAlpha(1); }
};

// The links of a chain turn along it; turned end pieces have pictures of their own.
class FettersElemCtrl final : public ElementCtrl {
public:
    void Init() override {
        constexpr std::array<float, 6> turns = {0, -120, -60, 0, -120, -60};
        node->SetTurn(turns[size_t(_element->ElemConfig().Param()) % turns.size()]);
    }
};

// A shark: open and shut in turn, and now and then it gnaws.
class SwitchElemCtrl final : public ElementCtrl {
public:
    void Init() override {
        _switch = dynamic_cast<SwitchElement*>(_element);
        Animation().Sample(State(), 1);
        if (!Device::ISLow()) Run(Gnaw());
    }
    void EleOnInitiative() override {
        if (Model().CurBallIsInScreen(_ballCtrl->GetCurBall()->Index())) SoundBase::Play("game_ball_switch");
        _switch->IsOpen() ? _ballCtrl->ShowEffect() : _ballCtrl->ShowStatic();
        Animation().Play(State());
    }

private:
    const char* State() const { return _switch->IsOpen() ? "Open" : "Close"; }
    Animator& Animation() const { return *_elemPrefab->Get<Animator>(); }
    Routine Gnaw() {
        for (;;) {
            co_await Seconds(LookRandom().Real(5, 13.3));
            if (!_switch->IsOpen()) Animation().Play("Ani_SharkIdle");
        }
    }
    SwitchElement* _switch = nullptr;
};

// Wings that carry their ball to another cell instead of letting it fall.
class AircraftElementCtrl final : public ElementCtrl {
public:
    void OnEndStandby() override { Run(Fly()); }

private:
    Routine Fly() {
        Clips& wings = *_elemPrefab->Find("Aircraft")->Get<Clips>();
        const Ref<Node> ball = _ballCtrl->node;
        ball->order = 60;  // over everything on the board
        wings.Play("Ani_Aircraft_TakeOff");
        co_await Seconds(0.5);
        wings.Play("Ani_Aircraft_Flying");
        co_await Seconds(0.5);
        wings.Play("Ani_Aircraft_Landing");
        ball->order.reset();
    }
};

// Opens while the aim lies beside its ball. Open, its ball counts when colours are chosen.
class HemletElementCtrl final : public ElementCtrl {
public:
    void EleOnInitiative() override { SetOpen(false); }
    void Aimed() override {
        _isAimed = true;
        SetOpen(true);
    }
    void CancelAimed() override {
        if (std::exchange(_isAimed, false)) SetOpen(false);
    }
    void LockedAim() override { _isAimed = false; }  // it stays open for the shot

private:
    void SetOpen(bool open) {
        const auto* helmet = dynamic_cast<HemletElement*>(_element);
        if (!helmet || helmet->IsOpen() == open) return;
        _element->SetOpenStatus(open);
        _elemPrefab->Find("Hemlet")->Get<Clips>()->Play(open ? "Ani_HemletElement_Open" : "Ani_HemletElement_Close");
        const BallBase& ball = *_ballCtrl->GetCurBall();
        OneScreenInfo& screen = Model().CurScreenInfo();
        open ? screen.AddCanWipeBall(ball.ColorType(), ball.Index())
             : screen.RemoveCanWipeBall(ball.ColorType(), ball.Index());
    }
};

// Hides its ball until it opens at the end of the small round in which it was hit.
class RandGiftElementCtrl final : public ElementCtrl {
public:
    void Init() override {
        _ballCtrl->HideBall();
        if (auto* gift = dynamic_cast<RandGiftElement*>(_element)) {
            gift->OnReadyWipe = {this, &RandGiftElementCtrl::Tremble};
        }
    }

private:
    void Tremble() {
        _elemPrefab->Get<Clips>()->Play("Open");
        _elemPrefab->Find("GiftBoxroot/GiftBox/Knot")->SetOn(false);
        _elemPrefab->Find("GiftBoxroot/Knot_Eff")->SetOn(true);
    }
};

// Buttons one over the other. Each hit takes one.
class ButtonBallCtrl final : public ElementCtrl {
public:
    void Init() override {
        _button = dynamic_cast<ButtonBall*>(_element);
        _level = _button->GetCurLevel();
        ShowLevel();
        ShowNextLink();
    }
    bool IsRemove() const override { return _level < 2 || _button->DirectWipe(); }
    void RemoveElementCtrl() override {
        constexpr std::array hits = {"FX_Base_ButtonHit_1st", "FX_Base_ButtonHit_2nd", "FX_Base_ButtonHit_3rd"};
        const size_t hit = _level <= 3 ? size_t(_level) - 1 : 0;
        GameResMgr::PlayEffectAt(*_ballCtrl->node, ParticlePools::Instance->GetParticleEffect(hits[hit]));
        if (IsRemove()) return node->Destroy();
        _level--;
        ShowLevel();
    }

private:
    void ShowLevel() {  // the lowest, and those above it
        constexpr std::array<std::array<bool, 4>, 3> shown = {
            {{true, true, false, false}, {true, false, true, false}, {true, false, true, true}}};
        for (size_t i = 0; i < 4; i++) {
            _elemPrefab->Find(fmt::format("Button0{}", i + 1))->SetOn(shown[size_t(std::clamp(_level, 1, 3)) - 1][i]);
        }
    }
    void ShowNextLink() {  // the thread points to the next one in its link
        const int difference = _button->IsLink() ? _button->GetNextBallDiffIndex() : 0;
        if (difference == 0) return;
        constexpr std::pair<int, float> turns[] = {{1, 180}, {10, 60}, {11, 120}, {-10, 240}, {-11, 300}, {-1, 0}};
        const auto turn = std::ranges::find(turns, difference, &std::pair<int, float>::first);
        const Ref<Node> thread = _elemPrefab->Find("NextLink");
        thread->SetTurn(turn == std::end(turns) ? 0 : turn->second);
        thread->SetOn(true);
    }
    ButtonBall* _button = nullptr;
    int _level = 1;  // shown
};

const ElementView<IceShellElemCtrl> Ice(BubbleType::IceShell);
const ElementView<FettersElemCtrl> Fetters(BubbleType::LineFetters), EndFetters(BubbleType::EndFetters);
const ElementView<SwitchElemCtrl> Switch(BubbleType::OnOffPet);
const ElementView<AircraftElementCtrl> Aircraft(BubbleType::Aircraft);
const ElementView<HemletElementCtrl> Hemlet(BubbleType::Hemlet);
const ElementView<RandGiftElementCtrl> Gift(BubbleType::GiftBall);
const ElementView<ButtonBallCtrl> Button(BubbleType::ButtonBall);

}  // namespace
