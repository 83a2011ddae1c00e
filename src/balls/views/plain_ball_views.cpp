// Views of the simple ball kinds: balloon, gem, puffer fish, and those that only have their own sound.
#include "assets/sound_base.h"
#include "balls/round_balls.h"
#include "board/views/view_kinds.h"
#include "core/device.h"
#include "core/game_theme.h"
#include "engine/base/random.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/operation.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"

namespace {

// Shots fly through a balloon, unless it is locked, chained or covered.
class EmptyBallCtrl final : public BallCtrl {
public:
    void SetBallInfo(BallBase& ball) override {
        BallCtrl::SetBallInfo(ball);
        ChangeLayerMask();
    }
    void OnInitiative() override {
        BallCtrl::OnInitiative();
        ChangeLayerMask();
    }
    void IsPlayBallEffect() override { ChangeLayerMask(); }  // a lock may have freed it

private:
    void ChangeLayerMask() {
        if (CurState != BallState::STATIC) return;
        node->collisionLayer = _curBall->IsParcelElement() ? CollisionLayer::Ball : CollisionLayer::EmptyBall;
    }
};

// Shines now and then.
class NebulaBallCtrl final : public BallCtrl {
public:
    void ShowEffect() override {
        BallCtrl::ShowEffect();
        if (!Device::ISLow() && !_shine) _shine = Run(Shine());
    }

private:
    Routine Shine() {
        for (double longer = 0;; longer = 1.7) {
            co_await Seconds(LookRandom().Real(5, 13.3) + longer);
            if (_curBall->IsWiped()) co_return;
            if (_effectGo->IsOn()) _effectGo->Get<Animator>()->Play("Ani_Speical_GemBall_Idle");
        }
    }
    RoutineHandle _shine;
};

// A puffer fish: swells and bites when a ball lands beside it, and lets its air out as it goes.
class WolfBallCtrl final : public BallCtrl {
public:
    void SetBallInfo(BallBase& ball) override {
        BallCtrl::SetBallInfo(ball);
        ball.OnCrashEvent = {this, &WolfBallCtrl::OnCrash};
    }
    void DelBallCtrl() override {
        PlayElementDestory();
        node->Get<BoxCollider>()->SetEnabled(false);
        Show("Ani_Puffer_Hit");
    }
    void OnPlayEnd() {
        _calm->SetOn(true);
        _puffer->SetOn(false);
    }
    void OnWipeEnd() { node->Destroy(); }

private:
    void OnCrash() {
        Show("Ani_Puffer_Start");
        SoundBase::Play("game_ball_puffer");
    }
    void Show(const char* clip) {
        _calm->SetOn(false);
        _puffer->SetOn(true);
        _puffer->Get<Animator>()->Play(clip);
    }
    Part<Node> _calm{this, "Sprite"}, _puffer{this, "puffer"};
};

class WolfBallAniCtrl final : public Component {  // receives its clip events
public:
    void OnPlayEvent() { node->GetAbove<WolfBallCtrl>()->OnPlayEnd(); }
    void OnWipeEvent() { node->GetAbove<WolfBallCtrl>()->OnWipeEnd(); }
};
const Registered<WolfBallAniCtrl> WolfBallAniCtrlClass("WolfBallAniCtrl");
const Operation<WolfBallAniCtrl> OnPlayEvent("OnPlayEvent", &WolfBallAniCtrl::OnPlayEvent),
    OnWipeEvent("OnWipeEvent", &WolfBallAniCtrl::OnWipeEvent);

const BallView<EmptyBallCtrl> Balloon(BubbleType::Empty, "game_ball_balloon");
const BallView<NebulaBallCtrl> Nebula(BubbleType::NebulaBall, "game_ball_cryastals");
const BallView<> Stone(BubbleType::Stone, ""), Fire(BubbleType::FireBall, ""), Winnower(BubbleType::Winnower, ""),
    Snow(BubbleType::SnowBall, ""), SuperSprite(BubbleType::SuperSpriteBall, ""),
    Cloud(BubbleType::CloudBall, "game_ball_transparent"), Plate(BubbleType::PlateBall, "game_ball_plate"),
    WishBottle(BubbleType::WishBottleBall, "game_ball_bottle01");
const BallView<WolfBallCtrl> Wolf(BubbleType::WolfBall);

}  // namespace
