#include "level/rotate_center_ctrl.h"

#include <fmt/core.h>

#include <array>

#include "assets/aab_util.h"
#include "assets/sound_base.h"
#include "board/game_type.h"
#include "board/views/create_ball.h"
#include "board/views/view_kinds.h"
#include "core/event_bus.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/registered.h"
#include "level/main_game.h"
#include "level/rotate_map_game_mold.h"
#include "shooting/draw_line.h"

namespace {

RotateMapGameMold& Model() {
    return static_cast<RotateMapGameMold&>(GameTypeMgr::Instance().GameModel());
}

constexpr float MostTurn = 135, TurnTime = 1.5f, FlowerSpeed = 10;
constexpr std::array<int, 6> Directions = {2, 3, 1, 4, 0, 5};  // in which each petal points

}  // namespace

// The middle of a flower. A petal is open where no ball is.
class RotateMapBallCtrl final : public BallCtrl {
public:
    void SetBallInfo(BallBase& ball) override {
        BallCtrl::SetBallInfo(ball);
        _open.fill(false);
        for (int petal = 0; petal < 6; petal++) Petal(petal).Sample(Clip(petal));
    }

    void UpdateProgress() {
        bool blooms = false;
        for (int petal = 0; petal < 6; petal++) {
            const bool open = CurState == BallState::FALLEN || !Model().GetPetalState(Directions[size_t(petal)]);
            if (std::exchange(_open[size_t(petal)], open) == open) continue;
            blooms |= open;
            Petal(petal).speed = open ? 1 : -1;
            Petal(petal).Play(Clip(petal), {.from = open ? 0.0f : 1.0f});
        }
        if (!blooms) return;
        SoundBase::Play("target_bloom");
        const Ref<Node> effect = node->Find("Effects");
        effect->SetOn(false);
        effect->SetOn(true);
    }

    void AddRigidbody() override {  // free: it flies to the goal
        KillTweens(node);
        node->SetParent(MainGame::Instance->DropBallTf(), Keep::World);
        CurState = BallState::FALLEN;
        UpdateProgress();
        Run(FlowerFallFly());
    }

private:
    Animator& Petal(int petal) const {
        return *node->Find(fmt::format("Center/Leaves0{}", petal + 1))->Get<Animator>();
    }
    static std::string Clip(int petal) { return fmt::format("Ani_Special_Narcissus0{}", petal + 1); }
    Routine FlowerFallFly() {
        co_await Seconds(1);
        const Ref<Node> flower = AABUtil::InstantiateGamePrefab("FlowerFallCtrl", MainGame::Instance->node);
        if (flower) {
            flower->SetWorldPosition(node->WorldPosition());
        } else {
            MainGame::Instance->FlyItemAddGoalView();
        }
        node->Destroy();
    }
    std::array<bool, 6> _open{};
};

namespace {

const Registered<RotateCenterCtrl> Class("RotateCenterCtrl");
const BallView<RotateMapBallCtrl> Middle(BubbleType::RotateMapBall);

}  // namespace

void RotateCenterCtrl::OnCreate() {
    Instance = this;
    EnumEvent::Register(EventDefine::InitGameDic, {this, &RotateCenterCtrl::InitRotateBall});
    EnumEvent::Register(EventDefine::GameCleanSkill, {this, &RotateCenterCtrl::StopRotateMap});
    Model().EndRoundEvent = {this, &RotateCenterCtrl::SetRotateBall};
    Model().TouchBorderWipeBall.Add({this, &RotateCenterCtrl::OnTouchBorder});
}

void RotateCenterCtrl::InitRotateBall() {
    for (int flower = 1; const Ref<Node> balls = CreateBall::Instance->GetRotateParent(flower); flower++) {
        balls->SetOn(false);
    }
    TakeFlower();
}

void RotateCenterCtrl::TakeFlower() {
    const Ref<Node> balls = CreateBall::Instance->GetBallParent();
    if (!balls) return;  // flowers without balls count as finished from the start
    balls->SetOn(true);
    const Ref<BallCtrl> middle = MainGame::Instance->GetBallCtrlByIndex(Model().GetRotateBallIndex());
    _rotateBall = dynamic_cast<RotateMapBallCtrl*>(middle.Get());
    if (_rotateBall) _rotateBall->UpdateProgress();
}

// --- It turns

void RotateCenterCtrl::RotateMap() {
    const Ref<Node> flower = CreateBall::Instance->GetBallParent();
    const AimPath& path = DrawLine::Instance->Path();
    const Point toMiddle = flower->WorldPosition() - path.touch;
    const float size = Length(toMiddle) * Length(path.touchDirection);
    if (size == 0) return;
    const float across = (toMiddle.x * path.touchDirection.y - toMiddle.y * path.touchDirection.x) / size;
    const float from = flower->Turn();
    _turn = Vary(this, from, from - MostTurn * across, TurnTime, {this, &RotateCenterCtrl::TurnTo});
    _endTurn = Run(EndTurn());
}

void RotateCenterCtrl::TurnTo(float degrees) {
    CreateBall::Instance->GetBallParent()->SetTurn(degrees);
    Model().SetRotateMapAngle(degrees);
    const int middle = Model().GetRotateBallIndex();
    MainGame::Instance->EachBallCtrl([&](BallCtrl& ball) {  // they stay upright
        const bool turns = ball.CurState == BallState::STATIC && ball.IsRotateOnRotateMap();
        if (turns && ball.GetBallIndex() != middle) ball.node->SetWorldTurn(0);
    });
}

Routine RotateCenterCtrl::EndTurn() {
    co_await _turn;
    co_await Until([] { return !GameTypeMgr::Instance().IsStandHaveState(StandbyState::PlayEffect); });
    Model().TouchWalls();
}

void RotateCenterCtrl::StopRotateMap() {
    if (!_endTurn) return;
    _turn.Kill();
    _endTurn.End();
    Model().TouchWalls();
}

void RotateCenterCtrl::OnTouchBorder(int cell) {
    Run(WipeAtBorder(cell));
}

Routine RotateCenterCtrl::WipeAtBorder(int cell) {
    GameTypeMgr::Instance().AddStandbyState(StandbyState::RotateWipeEffect);
    if (const Ref<BallCtrl> ball = MainGame::Instance->GetBallCtrlByIndex(cell)) ball->SetKnockBorderColor();
    co_await Seconds(0.3);
    MainGame::Instance->WipeBallByIndex(cell);
    GameTypeMgr::Instance().RemoveStandbyState(StandbyState::RotateWipeEffect);
}

// --- One after the other

void RotateCenterCtrl::SetRotateBall(std::function<void()> goOn) {
    const int middle = Model().GetRotateBallIndex();
    if (_rotateBall && _rotateBall->GetBallIndex() == middle) {
        _rotateBall->UpdateProgress();
    } else {
        _turn.Kill();
        _endTurn.End();
        const Point place = CreateBall::Instance->GetSquareByIndex(_rotateBall ? _rotateBall->GetBallIndex() : middle);
        DropRest();
        if (middle >= 0) Run(MoveFlower(place));
    }
    goOn();
}

// What is left of a flower falls, and its middle goes to the goal.
void RotateCenterCtrl::DropRest() {
    const auto drop = [](BallCtrl& ball) {
        MainGame::Instance->BallMapRemoveBall(ball.GetBallIndex());
        ball.AddRigidbody();
    };
    MainGame::Instance->EachBallCtrl([&](BallCtrl& ball) {
        if (ball.GetCurBall()->IsWiped() || &ball == _rotateBall.Get()) drop(ball);
    });
}

Routine RotateCenterCtrl::MoveFlower(Point place) {
    GameTypeMgr::Instance().AddStandbyState(StandbyState::FlowerMove);
    const Ref<Node> flower = CreateBall::Instance->GetBallParent(), border = MainGame::Instance->fields.TopBorder;
    TakeFlower();
    border->SetOn(false);
    co_await Seconds(0.8);
    const float way = flower->WorldPosition().y - place.y;
    co_await MoveWorldY(flower->Parent(), flower->Parent()->WorldPosition().y - way, way / FlowerSpeed);
    border->SetOn(true);
    GameTypeMgr::Instance().RemoveStandbyState(StandbyState::FlowerMove);
}
