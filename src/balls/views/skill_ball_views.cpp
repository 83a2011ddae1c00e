// Views of the ball kinds that act on their surroundings: turn ball, black hole, rocket, wall, fist box.
#include "assets/aab_util.h"
#include "assets/animation_controller.h"
#include "assets/sound_base.h"
#include "balls/round_balls.h"
#include "balls/skill_balls.h"
#include "board/time_define.h"
#include "board/views/view_kinds.h"
#include "engine/clips/clip_player.h"
#include "engine/clips/tween.h"
#include "engine/scene/part.h"

namespace {

// Turns with its neighbours.
class TurnBallCtrl final : public BallCtrl {
public:
    void OnInitiative() override {
        BallCtrl::OnInitiative();
        Spin(node, node->Rotation() + 60, TimeDefine::TurnTime);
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
    void IsPlayBallEffect() override {  // it may have swallowed a shot
        BallCtrl::IsPlayBallEffect();
        ShowMood();
    }

private:
    void ShowMood() {
        if (!_isPlayEffect) return;
        static constexpr const char* moods[2][2] = {{"Ani_BlackHole_Normal", "Ani_BlackHole_Normal_Target"},
                                                    {"Ani_BlackHole_Rage", "Ani_BlackHole_Rage_Target"}};
        const char* mood = moods[dynamic_cast<BlackHoleBall&>(*_curBall).AbsorbCount() > 0][_isAimed];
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
        const Ref<Node> launch = AABUtil::InstantiateGamePrefab("FX_Special_Rocket_Launch", node);
        if (!launch) return node->Destroy();
        node->Get<BoxCollider>()->SetEnabled(false);
        for (const Ref<Node>& rocket : {_iconGo, _effectGo}) rocket->SetOn(false);
        Fade(node->Find("Bg"), 0, 0.4);             // the porthole would look like a ball
        launch->SetRotation(GetDirection() + 180);  // the art points left
        launch->Get<AnimatorEvent>()->OnCallback.Add({this, [this](const std::string&) { node->Destroy(); }});
    }

private:
    float GetDirection() const { return float(_curBall->BallConfig().Param()) * 60; }
    void TurnRocket() {
        for (const Ref<Node>& rocket : {_iconGo, _effectGo}) rocket->SetRotation(GetDirection());
    }
};

// A wall. Its collider is extended to meet an adjoining wall of another direction.
class ReboundBallCtrl final : public BallCtrl {
public:
    void SetBallInfo(BallBase& ball) override {
        BallCtrl::SetBallInfo(ball);
        const auto* wall = dynamic_cast<ReboundBall*>(&ball);
        if (!wall) return;
        node->SetRotation(wall->Degrees());
        node->Get<BoxCollider>()->SetEnabled(false);  // the round collider is only for falling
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

// Its lamps show its energy, which sets how far its glove reaches.
class FistBoxBallCtrl final : public BallCtrl {
public:
    void SetBallInfo(BallBase& ball) override {
        BallCtrl::SetBallInfo(ball);
        ShowWhitchSign();
    }
    void OnInitiative() override {
        _box->Play("Ani_FistBox_Sign");
        ShowWhitchSign();
        BallCtrl::OnInitiative();
    }
    void DelBallCtrl() override {
        PlayElementDestory();
        node->Get<BoxCollider>()->SetEnabled(false);
        _fistBox->Play(StrikeClip(), {this, [this] { node->Destroy(); }});
    }

private:
    int Energy() const { return dynamic_cast<const FistBoxBall&>(*_curBall).GetCurEnergy(); }
    const char* StrikeClip() const {
        switch (Energy()) {
            case 1:
                return "Ani_FistBox_2grid";
            case 2:
                return "Ani_FistBox_3grid";
            default:
                return "Ani_FistBox_4grid";
        }
    }
    void ShowWhitchSign() {
        for (int lamp = 0; lamp < 3; lamp++) _signs->Child(lamp)->SetOn(lamp < Energy());
    }

    Part<AnimationController> _fistBox{this, "FistBox"};
    Part<Clips> _box{this, "FistBox/FistBox001"};
    Part<Node> _signs{this, "FistBox/FistBox001/Sign"};
};

const BallView<TurnBallCtrl> Turn(BubbleType::Turn);
const BallView<BlackHoleBallCtrl> BlackHole(BubbleType::BlackHole);
const BallView<RadialBallCtrl> Radial(BubbleType::Radial);
const BallView<ReboundBallCtrl> Rebound(BubbleType::ReboundBall);
const BallView<FistBoxBallCtrl> FistBox(BubbleType::FistBox);

}  // namespace
