#include "level/round/round_stage.h"

#include <algorithm>

#include "assets/particle_pools.h"
#include "assets/sound_base.h"
#include "board/model.h"
#include "board/roles.h"
#include "board/time_define.h"
#include "board/views/create_ball.h"
#include "core/event_bus.h"
#include "engine/clips/tween.h"
#include "level/camera_move_ctrl.h"
#include "shooting/born_box_ctrl.h"
#include "shooting/born_box_mgr.h"

namespace {

constexpr double HopTime = 0.08;

bool IsBottle(const Ref<BallCtrl>& ball) {
    return ball && ball->GetCurBall()->BubbleType() == BubbleType::Rezoru;
}

}  // namespace

void RoundStage::OnCreate() {
    Model().BallReplacedEvent.Add({this, [this](int cell) { ReplaceBallBase(cell); }});
    Model().TomatoReplacedEvent.Add({this, &RoundStage::CalculateReplaceTomato});
    EnumEventIntParam::Register(EventDefine::NewBallJoin, {this, &RoundStage::NewBallJoinMap});
    EnumEventIntParam::Register(EventDefine::WipeBallList, {this, &RoundStage::OnWipeBallList});
    EnumEventIntParam::Register(EventDefine::InitiativeWipe, {this, &RoundStage::WipeActingBall});
    EnumEventIntParam::Register(EventDefine::EmptyBallWipe, {this, &RoundStage::WipeBallByIndex});
    EnumEvent::Register(EventDefine::InitGameDic, {this, &RoundStage::OnBoardRest});
    EnumEvent::Register(EventDefine::GameSmallRoundEnd, {this, &RoundStage::OnBoardRest});
    EnumEvent::Register(EventDefine::GameRoundEnd, {this, &RoundStage::OnRoundEnd});
    EnumEvent::Register(EventDefine::GameEventCrash, {this, &RoundStage::OnGameEventCrash});
    EnumEvent::Register(EventDefine::GameEventDelayWipeElement, {this, &RoundStage::OnDelayWipeElement});
}

// --- The shot

void RoundStage::BallStartFly() {
    _gameMaxIndex = Model().GetMaxBallIndex(true);
    CameraMoveCtrl::Instance->MoveCamera(CreateBall::Instance->TargetIndex);
}

void RoundStage::BallFlyEnd() {
    SoundBase::Play("game_shoot_hit");
}

void RoundStage::NewBallJoinMap(int cell) {
    const Ref<BallCtrl> ball = BornBoxCtrl::Instance->RemoveFirstBall();
    if (!ball) {
        ReplaceBallBase(cell);
    } else if (Model().GetCacheBallId() == ball->Id()) {
        SetGhostBall(cell, ball);
    } else {
        AddBallCtrlList(cell, ball);
    }
}

// Recoil animation: three rings of neighbours are pushed away from the hit and spring back.
void RoundStage::PlayHitAnim(int cell) {
    constexpr float Rings[] = {8, 4, 2};
    const Point hit = CreateBall::Instance->GetSquareByIndex(cell);
    std::vector<int> ring{cell}, seen{cell};
    for (const float force : Rings) {
        ring = GetBallList(ring, seen);
        for (const int index : ring) PlayHitAnimCor(*GetBallCtrlByIndex(index), hit, force);
    }
    Run(EndHit());
}

// Returns the next ring. A flower's centre doesn't recoil or pass the recoil on.
std::vector<int> RoundStage::GetBallList(const std::vector<int>& lastRing, std::vector<int>& seen) const {
    std::vector<int> ring;
    for (const int from : lastRing) {
        for (const int index : ConvertCoord::Neighbors(from)) {
            const Ref<BallCtrl> ball = GetBallCtrlByIndex(index);
            if (!ball || ball->GetCurBall()->BubbleType() == BubbleType::RotateMapBall) continue;
            if (std::ranges::find(seen, index) != seen.end()) continue;
            seen.push_back(index);
            ring.push_back(index);
        }
    }
    return ring;
}

void RoundStage::PlayHitAnimCor(BallCtrl& ball, Point hit, float force) {
    if (ball.CurState == BallState::FALLEN) return;
    const Point away = ball.node->Position() - ball.node->Parent()->FromWorld(hit).value_or(Point());
    if (const float length = Length(away); length > 0) Punch(ball.node, away * (force / length), DelayTime);
}

Routine RoundStage::EndHit() {
    co_await Seconds(DelayTime);
    GameTypeMgr::Instance().RemoveStandbyState(StandbyState::BallFly);
}

// The launcher refills after the wipe, so the new ball gets a colour that the laser has left.
void RoundStage::BallLineSkillWipe(Point direction) {
    BornBoxMgr::Instance().DequeueBaby();
    BornBoxCtrl::Instance->BornNextBall();
    if (const Ref<BallCtrl> ball = BornBoxCtrl::Instance->RemoveFirstBall())
        ball->PlayDestoryEffect(SkillType::LineLaser);
    SetLineSkillEffect(direction);
}

void RoundStage::SetLineSkillEffect(Point direction) {
    const Ref<Node> rocket = ParticlePools::Instance->GetParticleEffect("FX_Skill_Rocket");
    if (!rocket) return;
    rocket->SetParent(SkillEffectTf(), Keep::Local);
    rocket->SetWorldPosition(BornBoxCtrl::Instance->LaunchBallPos());
    rocket->SetRotation(DegreesOf({direction.y, -direction.x}));
    rocket->SetOn(true);
}

// --- A black hole

bool RoundStage::StayOver() {
    const BallBase* hole = Model().FindBreakCrashBall(CreateBall::Instance->TargetIndex);
    if (!hole) return false;
    if (!GetBallCtrlById(hole->Id())) {
        LogError("StayOver not ballctrl {}", hole->Id());
        return false;
    }
    if (!BornBoxCtrl::Instance->GetLaunchBall()) {
        LogError("StayOver not ball!!");
        return false;
    }
    BornBoxMgr::Instance().DequeueBaby();
    Run(RunAbsorb(hole->Id(), BornBoxCtrl::Instance->RemoveFirstBall()));
    GameTypeMgr::Instance().RemoveStandbyState(StandbyState::BallFly);
    return true;
}

Routine RoundStage::RunAbsorb(int hole, Ref<BallCtrl> shot) {
    BallBase& ball = *Model().GetMadeBall(hole);
    Scale(shot->node, 0.4f, 0.2);
    co_await MoveWorld(shot->node, CreateBall::Instance->GetSquareByIndex(ball.Index()), 0.2);
    if (shot) shot->node->Destroy();
    UpdateStatus(ball);
}

void RoundStage::UpdateStatus(BallBase& hole) {
    if (dynamic_cast<AbsorbsShots&>(hole).AbsorbOne()) {
        SoundBase::Play("game_ball_blackhole");
        Model().StayOverToWipe();
    } else if (const Ref<BallCtrl> view = GetBallCtrlById(hole.Id())) {
        view->IsPlayBallEffect();  // shows its anger at once
    }
    BeginWipes();
}

// --- After the wipes

void RoundStage::WipeBallIsOver() {
    WipeLeftovers();
    SmallRoundBallDrop();
    CameraMoveCtrl::Instance->InitCameraPos({this, &RoundStage::OnCameraHome});
}

void RoundStage::SmallRoundBallDrop() {
    Model().SmallRoundBallDrop([this] { DropUpBall(); });
}

RoundStage::Rows RoundStage::CalculateDropUpBall() const {
    Rows rows;
    for (const int id : Model().DropBalls()) {
        if (const Ref<BallCtrl> ball = GetBallCtrlById(id)) rows[ball->GetCurBall()->BallHex().r].push_back(ball);
    }
    return rows;
}

void RoundStage::DropUpBall() {
    const BallBase* highest = nullptr;
    int bottles = 0;
    for (const int id : Model().DropBalls()) {
        const Ref<BallCtrl> ball = GetBallCtrlById(id);
        if (!ball) continue;
        if (IsBottle(ball)) {
            bottles++;
            if (!highest || ball->GetCurBall()->Index() < highest->Index()) highest = ball->GetCurBall();
        }
        BallMapRemoveBall(*ball);
        ball->AddRigidbody();
    }
    if (highest) OnBottlesFall(highest->Id(), bottles);
    FreeStandbyCells();
}

Routine RoundStage::TierDropUpBall() {
    const Rows rows = CalculateDropUpBall();
    for (const auto& [row, balls] : rows) {  // unmap all first: their cells may be refilled before they fall
        for (const Ref<BallCtrl>& ball : balls) BallMapRemoveBall(*ball);
    }
    FreeStandbyCells();
    for (const auto& [row, balls] : rows) {
        TierDropUpBall(row, balls);
        co_await Seconds(HopTime);
    }
}

void RoundStage::TierDropUpBall(int row, const Row& balls) {
    int bottles = 0, left = ConvertCoord::Columns(), right = 0;
    for (const Ref<BallCtrl>& ball : balls) {
        if (!ball) continue;
        BallMapRemoveBall(*ball);
        MoveY(ball->node, 98, HopTime).Relative().Then(ball.Get(), &BallCtrl::AddRigidbody);
        if (!IsBottle(ball)) continue;
        const int column = ConvertCoord::OffsetToMeshPoint(ball->GetCurBall()->Index()).col;
        bottles++;
        left = std::min(left, column);
        right = std::max(right, column);
    }
    if (bottles == 0) return;
    OnBottleRow(bottles, CreateBall::Instance->GetSquareByIndex(ConvertCoord::GetOffsetCoord((left + right) / 2, row)));
}

void RoundStage::OnCameraHome() {
    if (IsRotateMap()) return SmallRoundEnd();
    MeshMoveBegin();
    CreateBall::Instance->MoveMeshes({this, [this] {
                                          MeshMoveEnd();
                                          SmallRoundEnd();
                                      }});
}

void RoundStage::SmallRoundEnd() {
    if (Model().SmallRoundEnd()) BeginWipes();
}

Routine RoundStage::SettleBoard() {
    MeshMoveBegin();
    CreateBall::Instance->MoveMeshes();
    if (CreateBall::Instance->IsMoving()) co_await Until([] { return !CreateBall::Instance->IsMoving(); });
    MeshMoveEnd();
}

void RoundStage::OnRoundEnd() {
    if (!IsRotateMap()) CreateBall::Instance->MoveMeshes();
    OnBoardRest();
}

void RoundStage::OnBoardRest() {
    EachBallCtrl([](BallCtrl& ball) { ball.IsPlayBallEffect(); });
}

// --- Balls and elements that the rules change

void RoundStage::WipeBall(BallCtrl& ball) {
    BallMapRemoveBall(ball);
    ball.PlayDestoryEffect(SkillType::None);
}

// A turn ball may just have moved the ball into this cell, while its view is still mapped to the old one.
void RoundStage::WipeActingBall(int cell) {
    EachBallCtrl([this, cell](BallCtrl& view) {
        const BallBase& ball = *view.GetCurBall();
        if (ball.IsWiped() && ball.Index() == cell) WipeBall(view);
    });
}

void RoundStage::WipeBallByIndex(int cell) {
    if (const Ref<BallCtrl> ball = GetBallCtrlByIndex(cell)) WipeBall(*ball);
    if (!IsGhostCacheBall(cell)) return;
    SetGhostBall(-1, nullptr);
    RefreshBallCtrl(cell);
}

void RoundStage::WipeLeftovers() {
    EachBallCtrl([this](BallCtrl& ball) {
        if (!ball.GetCurBall()->IsWiped()) return ball.UpdateElementCtrl();
        if (!Model().IsDropBallById(ball.Id())) WipeBall(ball);
    });
}

void RoundStage::RefreshBallCtrl(int cell) {
    if (const Ref<BallCtrl> ball = GetBallCtrlByIndex(cell)) ball->UpdateElementCtrl();
}

void RoundStage::DestroyBallLockElem() {
    for (const auto& [trigger, record] : Model().ElemInfoDic) {
        for (const auto& [cell, result] : record->WipeMap) RefreshBallCtrl(cell);
    }
}

void RoundStage::ReplaceBallBase(int cell) {
    BallBase* ball = Model().GetBallBaseByIndex(cell);
    if (!ball) return;
    const Ref<BallCtrl> old = GetBallCtrlByIndex(cell);
    if (!old) {
        CreateBall::Instance->ShowBall(*ball, cell);
    } else if (old->Id() == ball->Id()) {
        old->UpdateElementCtrl();
    } else {
        ReplaceBallBase(*old, ball->Id());
    }
}

void RoundStage::ReplaceBallBase(BallCtrl& old, int newBallId) {
    const int cell = old.GetBallIndex();
    BallMapRemoveBall(old);
    old.node->Destroy();
    CreateBall::Instance->ShowBall(*Model().GetMadeBall(newBallId), cell);
}

void RoundStage::OnGameEventCrash() {
    LogGame("OnGameEventCrash: {}", Model().MatchInfo().ActionBalls.size());
    for (const int id : OrderedSet<int>(Model().MatchInfo().ActionBalls)) {
        const Ref<BallCtrl> view = GetBallCtrlById(id);
        if (view) view->GetCurBall()->ElementWipe([&](int element) { view->RemoveElemDic(element); });
    }
}

void RoundStage::OnDelayWipeElement() {
    LogGame("OnDelayWipe: {}", Model().MatchInfo().DelayWipeElement.size());
    for (const int id : OrderedSet<int>(Model().MatchInfo().DelayWipeElement)) {
        const Ref<BallCtrl> view = GetBallCtrlById(id);
        if (!view) continue;
        view->GetCurBall()->ElementWipe([&](int element) {
            view->RemoveElemDic(element);
            view->ShowEffect();
        });
    }
}

// --- Balls that an aircraft has carried off

void RoundStage::FreeStandbyCells() {
    Model().ForeachStandbyBalls([this](int id) {
        const Ref<BallCtrl> ball = GetBallCtrlById(id);
        if (!ball || ball->GetBallIndex() < 0) return;
        RemoveBallIndex(*ball);
        ball->OnEnterStandby();
    });
}

Routine RoundStage::EndStandby() {
    FreeStandbyCells();
    if (!Model().EndStandby()) co_return;
    Model().ForeachStandbyBalls([this](int id) {
        if (const Ref<BallCtrl> ball = GetBallCtrlById(id)) {
            AddBallCtrlList(ball->GetCurBall()->Index(), ball);
            ball->OnEndStandby();
        } else {
            LogError("no find ball: {}", id);
        }
    });
    co_await Seconds(TimeDefine::AircraftMoveTime);
    Model().UpdateLanding();
    DropUpBall();
}
