#include "shooting/ball_fly_ctrl.h"

#include <array>

#include "assets/sound_base.h"
#include "board/model.h"
#include "board/time_define.h"
#include "board/views/create_ball.h"
#include "board/views/level_stage.h"
#include "core/game_theme.h"
#include "engine/clips/tween.h"
#include "engine/time/clocks.h"
#include "shooting/born_box_ctrl.h"
#include "shooting/born_box_mgr.h"
#include "shooting/scene_board.h"

namespace {

constexpr float Bump = 35;
constexpr float Arrived = 0.01f;      // squared distance
constexpr double MaxSegmentTime = 2;  // seconds; a flight always ends

}  // namespace

bool BallFlyCtrl::CanStart(const AimPath& path) {
    return path.count >= 2 && Model().IsFree(path.target) && BornBoxMgr::Instance().HasBabyBall();
}

bool BallFlyCtrl::IsRaySkillBall() {
    return IsContainSkill(Model().BallSkill(), SkillType::LineLaser);
}

bool BallFlyCtrl::StartBall(const AimPath& path, EColorType remove) {
    if (!CanStart(path)) return false;
    GameBase& board = Model();
    LevelStage& stage = *LevelStage::Instance;
    BornBoxCtrl& launcher = *BornBoxCtrl::Instance;
    stage.StopRotateMap();
    board.ReleaseShot();
    const Ref<BallCtrl> ball = launcher.BallStartFly();
    ball->EnterFlyState();
    if (IsRaySkillBall()) {
        launcher.CleanLineSkillBallSprite();
        const Point direction = path.points[1] - path.points[0];
        std::vector<int> cells;
        StartWipeLineSkill(path.points[0], direction, LaserLength, cells);
        board.AddWipeBallByRay(cells);
        stage.BallLineSkillWipe(direction);
        return true;
    }
    launcher.CleanSkillBallSprite();
    SoundBase::Play("game_shoot_bubble");
    stage.BallStartFly();
    board.BallStartFly();
    launcher.BornNextBall();
    const Ref<BallFlyCtrl> flight = ball->node->Add<BallFlyCtrl>();
    flight->SetFlyLinePos(path);
    flight->BallFlyAni(remove);
    return true;
}

// --- Flight

void BallFlyCtrl::SetFlyLinePos(const AimPath& path) {
    _flyLinePos.assign(path.points.begin(), path.points.begin() + std::ptrdiff_t(path.count));
    _target = path.target;
    if (_target >= 0) _flyLinePos.back() = CreateBall::Instance->GetSquareByIndex(_target);
}

void BallFlyCtrl::BallFlyAni(EColorType remove) {
    _remove = remove;
    Run(MoveFlyAnimal());
}

Routine BallFlyCtrl::MoveFlyAnimal() {
    GameTypeMgr::Instance().AddStandbyState(StandbyState::BallFly);
    co_await NextFrame();
    for (size_t i = 1; i < _flyLinePos.size(); i++) {
        const Point begin = node->WorldPosition(), end = _flyLinePos[i];
        for (double time = 0; SquaredDistance(node->WorldPosition(), end) > Arrived && time < MaxSegmentTime;
             time += GameTime().delta) {
            MoveTowards(end, TimeDefine::Now.BallFlySpeed * float(GameTime().delta));
            co_await NextFrame();
        }
        node->SetWorldPosition(end);
        EmptyBallRemove(begin, end);  // the steps may have stopped short of the end
        PopTouchedBalloons();
    }
    FlyToTarget();
}

// Never passes `end`, so that the ball is seen touching the wall at every bounce.
void BallFlyCtrl::MoveTowards(Point end, float step) {
    const Point from = node->WorldPosition(), to = ::MoveTowards(from, end, step);
    node->SetWorldPosition(to);
    EmptyBallRemove(from, to);
}

void BallFlyCtrl::EmptyBallRemove(Point from, Point to) {
    static std::array<Hit, 20> hits;
    for (const Point& side : BallWideLines(to - from)) {
        const size_t count = CastLine(from + side, to + side, MaskOf(CollisionLayer::EmptyBall), hits);
        for (size_t i = 0; i < count; i++) {
            if (!hits[i].node) continue;  // popped earlier in this loop
            if (const Ref<BallCtrl> balloon = hits[i].node->Get<BallCtrl>()) {
                Model().IsRemoveEmptyBall(balloon->GetBallIndex());
            }
        }
    }
}

// Pops the balloons that lie against the front of the ball, which the lines from its middle and sides don't reach.
void BallFlyCtrl::PopTouchedBalloons() {
    const float reach = node->GetSize().width / WorldUnit;
    LevelStage::Instance->EachBallCtrl([&](const BallCtrl& ball) {
        if (Distance(ball.BallPosition(), node->WorldPosition()) < reach)
            Model().IsRemoveEmptyBall(ball.GetBallIndex());
    });
}

// --- Landing

void BallFlyCtrl::FlyToTarget() {
    if (LevelStage::Instance->StayOver()) return;
    if (_target < 0 || !Model().IsFree(_target)) return FallOut();
    if (!Model().AddBallDicByFlyBall(_target, BornBoxMgr::Instance().DequeueBaby(), _remove)) return FallOut();
    node->SetParent(CreateBall::Instance->GetBallParent(), Keep::World);
    CurBallCtrl()->CurState = BallState::STATIC;
    LevelStage::Instance->PlayHitAnim(_target);  // clears the BallFly flag when it ends
    Run(WaitFrame());
}

void BallFlyCtrl::FallOut() {
    BornBoxCtrl::Instance->RemoveFirstBall();
    CurBallCtrl()->PlayTouchBottom();
    LevelStage::Instance->SmallRoundBallDrop();
    Model().FlyBallTouchBottom();
    GameTypeMgr::Instance().RemoveStandbyState(StandbyState::BallFly);
}

void BallFlyCtrl::HitBallEndMove() {
    const Point end = node->Position();
    const Point from = node->Parent()->FromWorld(_flyLinePos.end()[-2]).value_or(end);
    const float length = Distance(from, end);
    if (length > 0) Punch(node, (end - from) * (Bump / length), LevelStage::Instance->DelayTime);
}

Routine BallFlyCtrl::WaitFrame() {
    LevelStage& stage = *LevelStage::Instance;
    stage.BallFlyEnd();
    if (Model().ElemInfoDic.empty()) {
        HitBallEndMove();
        co_await Seconds(stage.DelayTime * 0.25);
    } else {
        co_await NextFrame();
    }
    AddBallByFlyBall();
}

void BallFlyCtrl::AddBallByFlyBall() {
    Model().BallFlyTouch();
    LevelStage::Instance->RotateMap();
    Destroy();
}
