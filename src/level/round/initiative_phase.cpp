#include "level/round/initiative_phase.h"

#include <algorithm>
#include <array>

#include "assets/particle_pools.h"
#include "assets/sound_base.h"
#include "board/model.h"
#include "board/time_define.h"
#include "board/views/create_ball.h"
#include "board/views/game_res_mgr.h"
#include "core/event_bus.h"
#include "engine/clips/tween.h"
#include "engine/scene/registered.h"
#include "level/main_game.h"
#include "level/round/skill_effects.h"

namespace {

const Registered<InitiativePhase> InitiativePhaseClass("InitiativePhase");

constexpr float RingWait = 0.25f, ChangeTime = 0.3f;

struct DyeLook {
    const char *marker, *burst, *ball;
};
constexpr std::array<DyeLook, 5> DyeLooks = {{
    {"FX_Special_DyeReady_Blue", "FX_Base_2ndDyeHit_Blue", "FX_Special_Dyeing_Blue"},
    {"FX_Special_DyeReady_Red", "FX_Base_2ndDyeHit_Red", "FX_Special_Dyeing_Red"},
    {"FX_Special_DyeReady_Orange", "FX_Base_2ndDyeHit_Orange", "FX_Special_Dyeing_Orange"},
    {"FX_Special_DyeReady_Blue", "FX_Base_2ndDyeHit_Blue", "FX_Special_Dyeing_Blue"},
    {"FX_Special_DyeReady_Green", "FX_Base_2ndDyeHit_Green", "FX_Special_Dyeing_Green"},
}};

Ref<BallCtrl> RestingBall(int cell) {
    const Ref<BallCtrl> ball = MainGame::Instance->GetBallCtrlByIndex(cell);
    return ball && ball->CurState == BallState::STATIC ? ball : nullptr;
}

template <class F>
void EachInRing(int cell, int radius, F&& visit) {
    ConvertCoord::QoffsetToHex(cell).ForeachRing(radius, [&](const Hex& hex) {
        visit(ConvertCoord::HexToOffset(hex));
        return false;
    });
}

void PlayAt(int cell, const char* key) {
    SkillEffects::Show(key, CreateBall::Instance->GetSquareByIndex(cell));
}

}  // namespace

void InitiativePhase::OnCreate() {
    Instance = this;
    EnumEvent::Register(EventDefine::GameInitiative, {this, &InitiativePhase::InitiaBallAction});
    EnumEventIntParam::Register(EventDefine::AddInitiative, {this, &InitiativePhase::AddInitiativeList});
}

Routine InitiativePhase::InitiaBallCtrip() {
    MainGame& stage = *MainGame::Instance;
    co_await VariantBallAction();
    co_await DyeColorAction();
    for (const Ref<BallCtrl>& ball : stage.FollowModel()) {  // the balls that a turn ball has moved
        KillTweens(ball->node);
        const Point cell = CreateBall::Instance->GetSquareByIndex(ball->GetBallIndex());
        Move(ball->node, ball->node->Parent()->FromWorld(cell).value_or(Point()), TimeDefine::TurnTime);
    }
    for (const int id : _initiativeList) {
        if (const Ref<BallCtrl> ball = stage.GetBallCtrlById(id)) ball->OnInitiative();
    }
    _initiativeList.clear();
    if (Model().HasTurned()) co_await Seconds(TimeDefine::TurnTime);
    co_await NextFrame();
    Model().InitiativeDrop([] { MainGame::Instance->DropUpBall(); });
    co_await stage.EndStandby();
    Model().FinishRound();
}

// --- Markers

void InitiativePhase::MarkCell(int cell) {
    const char* look = nullptr;
    if (Model().VariantTargets().contains(cell)) look = "FX_Special_TBStar_Loop";
    if (const EColorType* color = Model().DyeTargets().Find(cell)) {
        // Hit directly, it shows its colour at once.
        const auto& records = Model().ElemInfoDic;
        const bool isDirect = std::all_of(records.begin(), records.end(), [](const auto& entry) {
            return entry.second->TrigSkill == SkillType::Dyeing;
        });
        if (!isDirect) look = DyeLooks[size_t(*color)].marker;
    }
    if (!look || _markers.contains(cell)) return;
    const CreateBall& board = *CreateBall::Instance;
    if (const Ref<Node> marker = board.PlaceOnBoard(look, board.GetSquareByIndex(cell))) _markers[cell] = marker;
}

bool InitiativePhase::TakeMarker(int cell) {
    const auto marker = _markers.extract(cell);
    if (marker.empty()) return false;
    if (marker.mapped()) marker.mapped()->Destroy();
    return true;
}

// --- Variant balls: from the outer ring inwards

Routine InitiativePhase::VariantBallAction() {
    const OrderedSet<int> cells = Model().VariantTargets();
    if (cells.empty()) co_return;
    for (const int cell : cells) {
        TakeMarker(cell);
        PlayAt(cell, "FX_Special_Transform");
        SoundBase::Play("game_ball_transformative");
        EachInRing(cell, 2, [this](int index) { Run(VariantBallByIndex(index)); });
        co_await Seconds(RingWait);
        EachInRing(cell, 1, [this](int index) { Run(VariantBallByIndex(index)); });
    }
    co_await Seconds(ChangeTime + 0.01);
    co_await NextFrame();
    MainGame::Instance->WipeLeftovers();  // also the chains whose locks have gone
}

Routine InitiativePhase::VariantBallByIndex(int cell) {
    const Ref<BallCtrl> ball = RestingBall(cell);
    if (!ball) co_return;
    GameResMgr::PlayEffectAt(*ball->node, ParticlePools::Instance->GetParticleEffect("FX_Special_Transform_Purple"));
    co_await Seconds(ChangeTime);
    if (!ball || ball->GetBallIndex() < 0) co_return;  // another variant ball or a wall removed it first
    const int newBall = ball->GetCurBall()->VariantId();
    if (newBall >= 0) {
        MainGame::Instance->ReplaceBallBase(*ball, newBall);
    } else {
        ball->UpdateElementCtrl();
    }
}

// --- Dyeing balls: from the inner ring outwards

Routine InitiativePhase::DyeColorAction() {
    const OrderedMap<int, EColorType> cells = Model().DyeTargets();
    if (cells.empty()) co_return;
    for (const auto& [cell, color] : cells) {
        Run(DyeNeighborColor(cell, color));
        if (!TakeMarker(cell)) continue;
        PlayAt(cell, DyeLooks[size_t(color)].burst);
        SoundBase::Play("game_ball_dyeing");
    }
    co_await Seconds(1);
}

Routine InitiativePhase::DyeNeighborColor(int cell, EColorType color) {
    EachInRing(cell, 1, [this, color](int index) { Run(DyeBallColorByIndex(index, color)); });
    co_await Seconds(RingWait);
    EachInRing(cell, 2, [this, color](int index) { Run(DyeBallColorByIndex(index, color)); });
}

Routine InitiativePhase::DyeBallColorByIndex(int cell, EColorType color) {
    const Ref<BallCtrl> ball = RestingBall(cell);
    if (!ball) co_return;
    GameResMgr::PlayEffectAt(*ball->node, ParticlePools::Instance->GetParticleEffect(DyeLooks[size_t(color)].ball));
    co_await Seconds(ChangeTime);
    if (ball) ball->ChgBallColor();
}
