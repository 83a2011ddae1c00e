// End of a round: initiative balls act, the mode's rule runs, and the level is checked for a win or loss.

#include "board/board_hosts.h"
#include "board/game_base.h"
#include "board/game_type.h"
#include "board/grid/convert_coord.h"
#include "board/neighbours.h"
#include "board/roles.h"
#include "core/event_bus.h"
#include "engine/base/random.h"
#include "foundation/tables/game_modes.h"

void GameBase::CheckEnterInitia() {
    const bool fairiesWait = size_t(_skillRound) < FairyList.size() && !FairyList[size_t(_skillRound)].empty();
    if (!fairiesWait) GameRoundEndInitia();
}

void GameBase::GameRoundEndInitia() {
    TriggerVariantBall();
    TriggerDyeingBall();
    TriggerInitiaBall();
    if (_matchInfo && !_matchInfo->DelayWipeElement.empty()) DelayWipeInfo();  // a lonely cloud has hit its button
    EnumEvent::Dispatch(EventDefine::GameInitiative);
}

void GameBase::TriggerVariantBall() {
    _curScreenColor.clear();
    if (!_variantBallDic.empty()) _curScreenColor = StatisticsScreenColor();
    for (int index : _variantBallDic) VariantNeighborBall(index);
    FreedAllFetters();
}

void GameBase::TriggerDyeingBall() {
    for (const auto& [index, color] : _dyeColorDic) ChangNeighborColor(index, color);
}

void GameBase::TriggerInitiaBall() {
    std::vector<int> acting;  // snapshot: acting balls change the sets
    for (const auto& balls : _initiaBalls) {
        for (int id : balls) acting.push_back(id);
    }
    std::erase_if(acting, [&](int id) { return !GetBallBaseByBallId(id) || IsDropBallById(id) || IsWapeBallById(id); });
    for (int id : acting) {
        BallBase& ball = *GetMadeBall(id);
        _hasTurned |= ball.BubbleType() == BubbleType::Turn;
        ball.OnInitiative();
    }
}

void GameBase::InitiativeDrop(const Show& show) {
    _roundStep++;
    if (!_hasTurned && !_hasVariants) return;
    CalculateDropOutBall();
    show();
}

void GameBase::FinishRound() {
    _roundStep++;
    ResortScreenColor();
    GameClockBallInitiative();
    GameRoundEnd();
}

EColorType GameBase::AddDyeColorTarget(int index) {
    const EColorType color = Host().IsHaveGuide() ? EColorType::Orange : RandomExistColor();
    _dyeColorDic.insert({index, color});
    return color;
}

template <class F>
void GameBase::EachAround(int index, F&& visit) {
    const Hex center = ConvertCoord::QoffsetToHex(index);
    for (int ring = 1; ring <= 2; ring++) {
        center.ForeachRing(ring, [&](const Hex& cell) {
            if (BallBase* ball = GetBallBaseByIndex(ConvertCoord::HexToOffset(cell))) visit(*ball);
            return false;
        });
    }
}

void GameBase::ChangNeighborColor(int index, EColorType color) {
    EachAround(index, [&](BallBase& ball) {
        if (!ball.IsWiped()) ball.ChangeNormalColor(color);
    });
}

void GameBase::VariantNeighborBall(int index) {
    const bool guided = Host().IsHaveGuide();
    const EColorType other = guided ? RandomColor(EColorType::Green) : EColorType::None;
    EachAround(index, [&](BallBase& ball) {
        ball.RemoveElemExceptFetters();
        if (!ball.CanVariant()) return;
        EColorType color = ball.ColorType();
        if (guided) color = BoardRandom().Below(2) ? other : EColorType::Green;
        ball.SetVariantBall(VariantBallData(ball.Index(), color));
    });
}

int GameBase::VariantBallData(int index, EColorType color) {
    BallBase& ball = CreateNewBallData(PlainBallId(color == EColorType::None ? RandomCurScreenColor() : color));
    ReplaceBallsDic(index, ball);
    _hasVariants = true;
    return ball.Id();
}

void GameBase::ResortScreenColor() {
    if (_curScreenColor.empty()) _curScreenColor = StatisticsScreenColor();
}

void GameBase::EachClock(void (CountsDown::*act)()) {
    EachBall(0, GetMaxDicIndex(), [act](BallBase& ball) {
        if (ball.BubbleType() == BubbleType::ClockBall) (dynamic_cast<CountsDown&>(ball).*act)();
        return false;
    });
}

void GameBase::GameClockBallInitiative() {
    EachClock(&CountsDown::ClockBallInitative);
    EnumEvent::Dispatch(EventDefine::GameClockBallInitiative);
}

void GameBase::WipeBallFinish() {
    const OrderedSet<int> changing = _roundEndSkillBalls;
    for (int id : changing) {
        if (BallBase* ball = GetBallBaseByBallId(id)) ball->OnInitiativeRoundEnd();
    }
}

void GameBase::GameRoundEnd() {
    DispatchEnergyUpdate();
    WipeBallFinish();
    InitBallSkill();
    ElemInfoDic.clear();
    _targetBallList.clear();
    Host().CompleteRoundEndGuide();
    RoundEndAction();
    _triggerBall = nullptr;
    if (_isInvalid && InfoOf(Level().gameMold).countsInvalidShots) Host().AddInvalidRound();
    if (EndRoundEvent) {
        EndRoundEvent([this] { EndRound(); });
    } else {
        EndRound();
    }
}

void GameBase::EndRound() {
    InitCurScreenBalls();
    EachClock(&CountsDown::InitClockState);
    GameTypeMgr::Instance().RemoveStandbyState(StandbyState::PlayEffect);
    CheckGameOver();
    EnumEvent::Dispatch(EventDefine::GameRoundEnd);
    InitRoundData();
    ElemInfoDic.clear();
    EnumEvent::Dispatch(EventDefine::BornFirstBallChg);
}

void GameBase::CheckGameOver() {
    if (CheckIsWin()) {
        Host().GameOver();
        GameTypeMgr::Instance().SetGameState(GameState::GameVictory);
        EnumEvent::Dispatch(EventDefine::GameVictory);
    } else if (CheckIsLose()) {
        GameTypeMgr::Instance().SetGameState(GameState::GameFail);
        EnumEvent::Dispatch(EventDefine::GameFail);
    }
}

bool GameBase::CheckIsLose() const {
    return !Neighbours::launcher().HasBall();
}

void GameBase::UpdateProgress() {
    EnumEventIntParam::Dispatch(EventDefine::GameProgress, GetCurProgress());
}

void GameBase::RoundEndAction() {
    _matchInfo.reset();
}
