#include "level/round_stage.h"

#include <cmath>
#include <map>

#include "assets/particle_pools.h"
#include "assets/sound_base.h"
#include "board/game_base.h"
#include "board/game_type.h"
#include "board/time_define.h"
#include "board/views/create_ball.h"
#include "core/event_bus.h"
#include "core/vl_geometry.h"
#include "engine/clips/tween.h"
#include "level/camera_move_ctrl.h"
#include "shooting/born_box_ctrl.h"
#include "shooting/born_box_mgr.h"

namespace {

GameBase& Model() {
    return GameTypeMgr::Instance().GameModel();
}

}  // namespace

void RoundStage::OnCreate() {
    Model().EndRoundEvent = {this, &RoundStage::OnModeRoundEnd};
    EnumEventIntParam::Register(EventDefine::NewBallJoin, {this, &RoundStage::NewBallJoinMap});
    EnumEventIntParam::Register(EventDefine::WipeBallList, {this, &RoundStage::OnWipeBallList});
    EnumEventIntParam::Register(EventDefine::InitiativeWipe, {this, &RoundStage::WipeBallByIndex});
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

// Ring by ring the neighbours give way and come back.
void RoundStage::PlayHitAnim(int cell) {
    constexpr float Rings[] = {8, 4, 2};
    const Point hit = CreateBall::Instance->GetSquareByIndex(cell);
    std::vector<int> ring{cell}, seen{cell};
    for (const float force : Rings) {
        std::vector<int> next;
        for (const int from : ring) {
            for (const int index : ConvertCoord::Neighbors(from)) {
                const Ref<BallCtrl> ball = GetBallCtrlByIndex(index);
                if (!ball || ball->GetCurBall()->BubbleType() == BubbleType::RotateMapBall) continue;
                if (std::ranges::find(seen, index) != seen.end()) continue;
                seen.push_back(index);
                next.push_back(index);
                if (ball->CurState == BallState::FALLEN) continue;
                const Point away = ball->node->Position() - ball->node->Parent()->FromWorld(hit).value_or(Point());
                if (const float length = Length(away); length > 0)
                    Punch(ball->node, away * (force / length), DelayTime);
            }
        }
        ring = std::move(next);
    }
    Run(EndHit());
}

Routine RoundStage::EndHit() {
    co_await Seconds(DelayTime);
    GameTypeMgr::Instance().RemoveStandbyState(StandbyState::BallFly);
}

void RoundStage::BallLineSkillWipe(Point direction) {
    if (const Ref<BallCtrl> ball = BornBoxCtrl::Instance->RemoveFirstBall())
        ball->PlayDestoryEffect(SkillType::LineLaser);
    const Ref<Node> rocket = ParticlePools::Instance->GetParticleEffect("FX_Skill_Rocket");
    if (!rocket) return;
    rocket->SetParent(SkillEffectTf(), Keep::Local);
    rocket->SetWorldPosition(BornBoxCtrl::Instance->LaunchBallPos());
    rocket->SetTurn(std::atan2(-direction.x, direction.y) * float(180 / M_PI));
    rocket->SetOn(true);
}

// --- A black hole

bool RoundStage::StayOver() {
    const BallBase* hole = Model().BallSkill() == SkillType::None
                               ? Model().FindBreakCrashBall(CreateBall::Instance->TargetIndex)
                               : nullptr;
    if (!hole) return false;
    BornBoxMgr::Instance().DequeueBaby();
    Run(RunAbsorb(hole->Id(), BornBoxCtrl::Instance->RemoveFirstBall()));
    GameTypeMgr::Instance().RemoveStandbyState(StandbyState::BallFly);
    return true;
}

Routine RoundStage::RunAbsorb(int hole, Ref<BallCtrl> shot) {
    if (shot) {
        BallBase& ball = *Model().GetMadeBall(hole);
        Scale(shot->node, 0.4f, 0.2);
        co_await MoveWorld(shot->node, CreateBall::Instance->GetSquareByIndex(ball.Index()), 0.2);
        if (shot) shot->node->Destroy();
    }
    if (Model().GetMadeBall(hole)->AbsorbOne()) {
        SoundBase::Play("game_ball_blackhole");
        Model().StayOverToWipe();
    }
    BeginWipes();
}

// --- After the wipes

void RoundStage::WipeBallIsOver() {
    PayLauncher();
    SmallRoundBallDrop();
    Model().IsBossHurt();
    CameraMoveCtrl::Instance->InitCameraPos({this, &RoundStage::OnCameraHome});
}

void RoundStage::PayLauncher() {
    BornBoxMgr& launcher = BornBoxMgr::Instance();
    const int before = launcher.GetRemainNum();
    launcher.PayWiped();
    const int now = launcher.GetRemainNum();
    if (now == before) return;
    if (now > before) {
        BornBoxCtrl::Instance->UpdateEmitterBall(now, before, true);
    } else {
        BornBoxCtrl::Instance->UpdateEmitterBall(now, false);
    }
    BornBoxCtrl::Instance->UpdateBallCount(now, now > before);
}

void RoundStage::SmallRoundBallDrop() {
    Model().CalculateDropOutBall();
    DropUpBall();
    EnumEvent::Dispatch(EventDefine::GameSmallRoundDrop);
}

void RoundStage::DropUpBall() {
    for (const Ref<BallCtrl>& ball : TakeDropped()) ball->AddRigidbody();
}

// Row after row from below, each with a hop.
Routine RoundStage::TierDropUpBall(int fromRow) {
    constexpr double HopTime = 0.08;
    std::map<int, std::vector<Ref<BallCtrl>>, std::greater<>> rows;
    for (const Ref<BallCtrl>& ball : TakeDropped(fromRow)) rows[ball->GetCurBall()->BallHex().r].push_back(ball);
    for (const auto& [row, balls] : rows) {
        for (const Ref<BallCtrl>& ball : balls) {
            if (ball) MoveY(ball->node, 98, HopTime).Further().Then(ball.Get(), &BallCtrl::AddRigidbody);
        }
        co_await Seconds(HopTime);
    }
}

std::vector<Ref<BallCtrl>> RoundStage::TakeDropped(int fromRow) {
    std::vector<Ref<BallCtrl>> dropped;
    for (const int id : Model().DropBalls()) {
        const Ref<BallCtrl> ball = GetBallCtrlById(id);
        if (!ball || ball->GetCurBall()->BallHex().r < fromRow) continue;
        BallMapRemoveBall(ball->GetBallIndex());
        dropped.push_back(ball);
    }
    for (const int id : Model().StandbyBalls()) {  // carried off, they wait for a new cell
        const Ref<BallCtrl> ball = GetBallCtrlById(id);
        if (!ball || ball->GetBallIndex() < 0) continue;
        RemoveBallIndex(ball->GetBallIndex());
        ball->SetBallCtrlIndex(-1);
        ball->OnEnterStandby();
    }
    return dropped;
}

void RoundStage::OnCameraHome() {
    if (GameTypeMgr::Instance().CurGameType() == GameType::RotateMap) return SmallRoundEnd();
    CreateBall::Instance->MoveMeshes({this, &RoundStage::SmallRoundEnd});
}

void RoundStage::SmallRoundEnd() {
    Model().DelayWipeInfo();
    EnumEvent::Dispatch(EventDefine::GameSmallRoundEnd);
    if (Model().FairyRoundBegin()) {
        BeginWipes();
    } else {
        Model().CheckEnterInitia();
    }
}

Routine RoundStage::SettleBoard() {
    CreateBall::Instance->MoveMeshes();
    if (CreateBall::Instance->IsMoving()) co_await Until([] { return !CreateBall::Instance->IsMoving(); });
}

void RoundStage::OnRoundEnd() {
    OnBoardRest();
    if (GameTypeMgr::Instance().CurGameType() != GameType::RotateMap) CreateBall::Instance->MoveMeshes();
    Model().InitRoundData();
    Model().ElemInfoDic.clear();
}

void RoundStage::OnBoardRest() {
    EachBallCtrl([](BallCtrl& ball) { ball.IsPlayBallEffect(); });
}

// A mode without a view of its own.
void RoundStage::OnModeRoundEnd(std::function<void()> goOn) {
    Model().SettleRound([] {
        if (Model().EndStandby()) Model().LandStandby();
    });
    EachBallCtrl([this](BallCtrl& ball) {
        if (ball.GetCurBall()->IsWiped()) WipeBallByIndex(ball.GetBallIndex());
    });
    ShowReplacedBalls();
    DropUpBall();
    goOn();
}

// --- Balls and elements that the rules change

void RoundStage::WipeBallByIndex(int cell) {
    const bool isGhost = IsGhostCacheBall(cell);
    if (const Ref<BallCtrl> ball = GetBallCtrlByIndex(cell)) {
        BallMapRemoveBall(cell);
        ball->PlayDestoryEffect(SkillType::None);
    }
    if (!isGhost) return;
    SetGhostBall(-1, nullptr);
    if (const Ref<BallCtrl> host = GetBallCtrlByIndex(cell)) host->UpdateElementCtrl();
}

void RoundStage::ReplaceBallBase(int cell) {
    BallBase* ball = Model().GetBallBaseByIndex(cell);
    if (!ball) return;
    if (const Ref<BallCtrl> old = GetBallCtrlByIndex(cell)) {
        if (old->Id() == ball->Id()) return old->UpdateElementCtrl();
        BallMapRemoveBall(cell);
        old->node->Destroy();
    }
    CreateBall::Instance->ShowBall(*ball);
}

void RoundStage::ShowReplacedBalls() {
    for (const int cell : OrderedSet<int>(Model().OccupiedCells())) ReplaceBallBase(cell);
}

void RoundStage::OnGameEventCrash() {
    for (const int id : OrderedSet<int>(Model().MatchInfo().ActionBalls)) {
        const Ref<BallCtrl> view = GetBallCtrlById(id);
        if (view) view->GetCurBall()->ElementWipe([&](int element) { view->RemoveElemDic(element); });
    }
}

void RoundStage::OnDelayWipeElement() {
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

Routine RoundStage::EndStandby() {
    if (!Model().EndStandby()) co_return;
    std::vector<Ref<BallCtrl>> flying;
    for (const int id : Model().StandbyBalls()) {
        const Ref<BallCtrl> ball = GetBallCtrlById(id);
        if (!ball) continue;
        flying.push_back(ball);
        const int cell = ball->GetCurBall()->Index();
        AddBallCtrlList(cell, ball);
        ball->OnEndStandby();
        const auto path =
            VLGeometry::Bezier2Path(ball->node->WorldPosition(), CreateBall::Instance->GetSquareByIndex(cell));
        MoveWorldAlong(ball->node, {path.begin(), path.end()}, 0.7).Delay(0.3);
    }
    co_await Seconds(TimeDefine::AircraftMoveTime);
    Model().LandStandby();
    for (const Ref<BallCtrl>& ball : flying) {
        if (ball) ball->UpdateBallPos();
    }
    DropUpBall();
}
