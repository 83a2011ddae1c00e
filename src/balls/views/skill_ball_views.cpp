// Balls that act on their surroundings.
#include "assets/animation_controller.h"
#include "assets/particle_pools.h"
#include "assets/sound_base.h"
#include "balls/round_balls.h"
#include "board/convert_coord.h"
#include "board/game_base.h"
#include "board/game_type.h"
#include "board/time_define.h"
#include "board/views/create_ball.h"
#include "board/views/game_res_mgr.h"
#include "board/views/level_stage.h"
#include "board/views/view_kinds.h"
#include "engine/clips/clip_player.h"
#include "engine/clips/tween.h"

namespace {

// Turns with its neighbours.
class TurnBallCtrl final : public BallCtrl {
public:
    void OnInitiative() override {
        BallCtrl::OnInitiative();
        Spin(node, node->Turn() + 60, TimeDefine::TurnTime);
    }
};

// Swallows two shots and bursts.
class BlackHoleBallCtrl final : public BallCtrl {
public:
    void ShowEffect() override {
        BallCtrl::ShowEffect();
        ShowMood();
    }
    void Aimed() override {
        BallCtrl::Aimed();
        _isAimed = true;
        ShowMood();
    }
    void CancelAimed() override {
        BallCtrl::CancelAimed();
        ShowMood();
    }
    void LockedAim() override {
        BallCtrl::LockedAim();
        CancelAimed();
    }
    void IsPlayBallEffect() override {  // it may have swallowed one
        BallCtrl::IsPlayBallEffect();
        ShowMood();
    }

private:
    void ShowMood() {
        if (!_isPlayEffect) return;
        static constexpr const char* moods[2][2] = {{"Ani_BlackHole_Normal", "Ani_BlackHole_Normal_Target"},
                                                    {"Ani_BlackHole_Rage", "Ani_BlackHole_Rage_Target"}};
        const char* mood = moods[_curBall->Charge() > 0][_isAimed];
        Clips& clips = *_effectGo->Get<Clips>();
        if (clips.Current() != mood) clips.Play(mood);
    }
};

// A rocket that points where it will fly.
class RadialBallCtrl final : public BallCtrl {
public:
    void SetBallInfo(BallBase& ball) override {
        BallCtrl::SetBallInfo(ball);
        TurnRocket();
    }
    void OnInitiative() override {
        BallCtrl::OnInitiative();
        TurnRocket();
    }
    void DelBallCtrl() override {
        PlayElementDestory();
        SoundBase::Play("game_ball_rocket");
        const Ref<Node> launch = ParticlePools::Instance->GetParticleEffect("FX_Special_Rocket_Launch");
        if (launch) launch->SetTurn(Direction() + 180);  // its picture flies west
        Burst(launch);
    }

private:
    float Direction() const { return float(_curBall->BallConfig().Param()) * 60; }
    void TurnRocket() {
        for (const Ref<Node>& rocket : {_iconGo, _effectGo}) rocket->SetTurn(Direction());
    }
};

// A wall. It reaches as far as the next one, where that lies in another direction.
class ReboundBallCtrl final : public BallCtrl {
public:
    void SetBallInfo(BallBase& ball) override {
        BallCtrl::SetBallInfo(ball);
        const auto* wall = dynamic_cast<ReboundBall*>(&ball);
        if (!wall) return;
        constexpr float turns[] = {0, -60, 60};
        node->SetTurn(turns[wall->RotateDir()]);
        node->Get<BoxCollider>()->SetEnabled(false);  // round only when it falls
        const Ref<PolygonCollider> collider = node->Get<PolygonCollider>();
        std::vector<Point> points = collider->fields.points;
        if (wall->NotSameReboundInSide(0)) points[2].x = points[3].x = -72;
        if (wall->NotSameReboundInSide(1)) points[0].x = points[1].x = 72;
        collider->SetPoints(points);
    }
    void AddRigidbody() override {
        node->Get<PolygonCollider>()->SetEnabled(false);
        BallCtrl::AddRigidbody();
    }
    bool IsRotateOnRotateMap() const override { return false; }
};

// As many lamps as its glove will strike cells upwards, but for one.
class FistBoxBallCtrl final : public BallCtrl {
public:
    void SetBallInfo(BallBase& ball) override {
        BallCtrl::SetBallInfo(ball);
        ShowWhitchSign();
    }
    void OnInitiative() override {
        node->Find("FistBox/FistBox001")->Get<Clips>()->Play("Ani_FistBox_Sign");
        ShowWhitchSign();
        BallCtrl::OnInitiative();
    }
    void HideBall() override { node->Find("FistBox")->SetOn(false); }
    void ShowEffect() override { node->Find("FistBox")->SetOn(true); }
    void DelBallCtrl() override {
        PlayElementDestory();
        node->Get<BoxCollider>()->SetEnabled(false);
        if (!node->Find("FistBox")->IsActive())
            return node->Destroy();  // hidden in a gift box: its clip would never end
        static constexpr const char* strikes[] = {"Ani_FistBox_4grid", "Ani_FistBox_2grid", "Ani_FistBox_3grid"};
        node->Find("FistBox")->Get<AnimationController>()->Play(strikes[_curBall->Charge() % 3],
                                                                {node, [node = Ref<Node>(node)] { node->Destroy(); }});
    }

private:
    void ShowWhitchSign() {
        const Ref<Node> signs = node->Find("FistBox/FistBox001/Sign");
        for (int lamp = 0; lamp < 3; lamp++) signs->Child(lamp)->SetOn(lamp < _curBall->Charge());
    }
};

const BallView<TurnBallCtrl> Turn(BubbleType::Turn);
const BallView<BlackHoleBallCtrl> BlackHole(BubbleType::BlackHole);
const BallView<RadialBallCtrl> Radial(BubbleType::Radial);
const BallView<ReboundBallCtrl> Rebound(BubbleType::ReboundBall);
const BallView<FistBoxBallCtrl> FistBox(BubbleType::FistBox);

}  // namespace
