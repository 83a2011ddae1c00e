#include "level/modes/rotate_center_ctrl.h"

#include <fmt/core.h>

#include <array>

#include "assets/aab_util.h"
#include "assets/sound_base.h"
#include "board/grid/flower_layout.h"
#include "board/model.h"
#include "board/views/create_ball.h"
#include "board/views/view_kinds.h"
#include "core/event_bus.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "level/main_game.h"
#include "level/modes/rotate_map_game_mold.h"
#include "shooting/draw_line.h"

namespace {

RotateMapGameMold& FlowerMold() {
    return static_cast<RotateMapGameMold&>(Model());
}

constexpr float MostTurn = 135, TurnTime = 1.5f, FlowerSpeed = 1000;  // degrees, seconds, canvas units per second

}  // namespace

// View of a flower's centre. A petal is open if its cell is empty.
class RotateMapBallCtrl final : public BallCtrl {
public:
    void SetBallInfo(BallBase& ball) override {
        BallCtrl::SetBallInfo(ball);
        for (int petal = 0; petal < 6; petal++) Petal(petal).Sample(GetClipName(petal));
    }

    void InitPetal() {
        for (int petal = 0; petal < 6; petal++) PlayPetal(petal);
    }

    void UpdateProgress() {
        bool blooms = false;
        for (int petal = 0; petal < 6; petal++) {
            if (_open[size_t(petal)] == IsOpen(petal)) continue;
            PlayPetal(petal);
            blooms |= IsOpen(petal);
        }
        if (!blooms) return;
        SoundBase::Play("target_bloom");
        _bloomEffect->SetOn(false);
        _bloomEffect->SetOn(true);
    }

    void AddRigidbody() override {  // flies to the goal instead of falling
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
    bool IsOpen(int petal) const {
        return CurState == BallState::FALLEN || !FlowerMold().GetPetalState(GetDataIndex(petal));
    }
    void PlayPetal(int petal) {
        const bool open = _open[size_t(petal)] = IsOpen(petal);
        Petal(petal).speed = open ? 1 : -1;
        Petal(petal).Play(GetClipName(petal), {.from = open ? 0.0f : 1.0f});
    }
    static int GetDataIndex(int petal) {  // the direction in which it points
        constexpr std::array directions = {2, 3, 1, 4, 0, 5};
        return directions[size_t(petal)];
    }
    static std::string GetClipName(int petal) { return fmt::format("Ani_Special_Narcissus0{}", petal + 1); }
    Routine FlowerFallFly() {
        co_await Seconds(1);
        const Ref<Node> flower = AABUtil::InstantiateGamePrefab("FlowerFallCtrl", MainGame::Instance->node);
        if (flower) {
            flower->SetWorldPosition(node->WorldPosition());
            flower->SetWorldRotation(node->WorldRotation());
        } else {
            MainGame::Instance->FlyItemAddGoalView();
        }
        node->Destroy();
    }
    Part<Node> _bloomEffect{this, "Effects"};
    std::array<bool, 6> _open{};
};

namespace {

const Registered<RotateCenterCtrl> RotateCenterCtrlClass("RotateCenterCtrl");
const BallView<RotateMapBallCtrl> Middle(BubbleType::RotateMapBall);

}  // namespace

void RotateCenterCtrl::OnCreate() {
    Instance = this;
    EnumEvent::Register(EventDefine::InitGameDic, {this, &RotateCenterCtrl::InitRotateBall});
    _turns.reserve(256);
    FlowerMold().EndRoundEvent = {this, &RotateCenterCtrl::SetRotateBall};
    FlowerMold().TouchBorderWipeBall.Add({this, &RotateCenterCtrl::OnTouchBorder});
}

// Flowers whose petals are free from the start count as finished.
void RotateCenterCtrl::StartMoveCameraEnd() {
    for (; _flower < std::min(FlowerMold().GetCurProgress(), FlowerMold().GetMaxProgress() - 1); _flower++) {
        MainGame::Instance->FlyItemAddGoalView();
    }
    for (int flower = 0; flower < FlowerMold().GetMaxProgress(); flower++) {
        CreateBall::Instance->GetRotateParent(flower)->SetOn(flower == _flower);
    }
    CreateBall::Instance->GetRotateBox()->SetY(CreateBall::RotateBoxY(_flower));
}

void RotateCenterCtrl::InitRotateBall() {
    CreateBall::Instance->GetBallParent()->SetOn(true);
    const Ref<BallCtrl> middle = MainGame::Instance->GetBallCtrlByIndex(FlowerMold().GetRotateBallIndex());
    _rotateBall = dynamic_cast<RotateMapBallCtrl*>(middle.Get());
    if (_rotateBall) _rotateBall->InitPetal();
}

// --- Rotation

void RotateCenterCtrl::RotateMap() {
    const Ref<Node> flower = CreateBall::Instance->GetBallParent();
    const AimPath& path = DrawLine::Instance->Path();
    const Point toMiddle = flower->WorldPosition() - path.touch;
    const float size = Length(toMiddle) * Length(path.touchDirection);
    if (size == 0) return;
    const float across = Cross(toMiddle, path.touchDirection) / size;
    const float from = flower->Rotation();
    _turn = TweenValue(this, from, from - MostTurn * across, TurnTime, {this, &RotateCenterCtrl::TurnTo});
}

void RotateCenterCtrl::TurnTo(float degrees) {
    CreateBall::Instance->GetBallParent()->SetRotation(degrees);
    _turns.push_back({FlowerMold().RoundStep(), degrees});
    FlowerMold().TurnTo(degrees);
    for (Node* child = CreateBall::Instance->GetBallParent()->FirstChild(); child; child = child->Next()) {
        const Ref<BallCtrl> ball = child->Get<BallCtrl>();
        const bool staysUpright = ball && ball->CurState == BallState::STATIC && ball->IsRotateOnRotateMap();
        if (staysUpright && ball.Get() != _rotateBall.Get()) child->SetWorldRotation(0);
    }
}

void RotateCenterCtrl::StopRotateMap() {
    _turn.Kill();
    _turns.clear();
}

void RotateCenterCtrl::OnTouchBorder(BallBase& ball) {
    if (const Ref<BallCtrl> view = MainGame::Instance->GetBallCtrlById(ball.Id())) Run(TouchBorderWipeBall(view));
}

Routine RotateCenterCtrl::TouchBorderWipeBall(Ref<BallCtrl> ball) {
    _ballsAtBorder++;
    GameTypeMgr::Instance().AddStandbyState(StandbyState::RotateWipeEffect);
    MainGame::Instance->BallMapRemoveBall(*ball);
    ball->SetKnockBorderColor();
    co_await Seconds(0.3);
    if (ball) ball->PlayDestoryEffect(SkillType::None);
    if (--_ballsAtBorder == 0) GameTypeMgr::Instance().RemoveStandbyState(StandbyState::RotateWipeEffect);
}

// --- The next flower

void RotateCenterCtrl::SetRotateBall(std::function<void()> goOn) {
    const int before = std::exchange(_flower, FlowerMold().GetCurProgress());
    if (before == _flower) {
        if (_rotateBall) _rotateBall->UpdateProgress();
    } else {
        _turn.Kill();
        DropFinishedFlowers();
        if (!FlowerMold().CheckIsWin()) Run(MoveFlower());
    }
    goOn();
}

// Their remaining balls fall, and their centres fly to the goal.
void RotateCenterCtrl::DropFinishedFlowers() {
    MainGame::Instance->EachBallCtrl([this](BallCtrl& view) {
        const BallBase& ball = *view.GetCurBall();
        const bool isMiddle =
            ball.BubbleType() == BubbleType::RotateMapBall && FlowerLayout::FlowerOf(ball.Index()) < _flower;
        if (!ball.IsWiped() && !isMiddle) return;
        MainGame::Instance->BallMapRemoveBall(view);
        view.AddRigidbody();
    });
}

Routine RotateCenterCtrl::MoveFlower() {
    GameTypeMgr::Instance().AddStandbyState(StandbyState::FlowerMove);
    const Ref<Node> box = CreateBall::Instance->GetRotateBox(), border = MainGame::Instance->fields.TopBorder;
    InitRotateBall();
    border->SetOn(false);
    co_await Seconds(0.8);
    const float to = CreateBall::RotateBoxY(_flower);
    co_await MoveY(box, to, (box->Position().y - to) / FlowerSpeed).Ease(Ease::Linear);
    border->SetOn(true);
    GameTypeMgr::Instance().RemoveStandbyState(StandbyState::FlowerMove);
}
