#include "balls/round_balls.h"

#include <algorithm>
#include <array>

#include "board/grid/convert_coord.h"
#include "board/model.h"
#include "board/pieces/ball_kinds.h"
#include "core/event_bus.h"

namespace {

const BallKind<TurnBall> Turn(BubbleType::Turn);
const BallKind<ReboundBall> Rebound(BubbleType::ReboundBall);
const BallKind<ClockBall> Clock(BubbleType::ClockBall);
const BallKind<AddSubBall> AddSub(BubbleType::AddSubBall);
const BallKind<FragileBall> Plate(BubbleType::PlateBall);
const BallKind<CloudBall> Cloud(BubbleType::CloudBall);
const BallKind<WolfBall> Wolf(BubbleType::WolfBall);
const BallKind<SafeCatBall> SafeCat(BubbleType::SafeCat);

void CountAsSaved() {
    if (auto* rescue = dynamic_cast<SavesPets*>(&Model())) rescue->AddOneSaveNum();
}

}  // namespace

void TurnBall::SetBallConfig(const ::BallConfig& config) {
    BallBase::SetBallConfig(config);
    _rotation = config.Param() ? 1 : -1;
}

void TurnBall::OnInitiative() {
    BallBase::OnInitiative();
    GameBase& board = Model();
    const std::array<int, 6> cells = ConvertCoord::Neighbors(_index);
    const auto next = [&](int direction) { return size_t(direction + _rotation + 6) % 6; };
    std::array<BallBase*, 6> balls{};
    std::array<bool, 6> stays{};
    for (int d = 0; d < 6; d++) {
        BallBase* ball = balls[size_t(d)] = board.GetBallBaseByIndex(cells[size_t(d)]);
        stays[size_t(d)] = ball && (ball->IsWiped() || cells[next(d)] < 0);
    }
    // A ball that can't move blocks all those behind it.
    for (int round = 0; round < 6; round++) {
        for (int d = 0; d < 6; d++) stays[size_t(d)] |= balls[size_t(d)] && stays[next(d)];
    }
    for (int d = 0; d < 6; d++) {
        if (balls[size_t(d)] && !stays[size_t(d)]) balls[size_t(d)]->SetBallOffset(cells[next(d)]);
    }
    for (int d = 0; d < 6; d++) {
        if (balls[size_t(d)] && !stays[size_t(d)]) board.ChgIndexMapId(cells[size_t(d)], balls[size_t(d)]->Id());
    }
    EnumEventIntParam::Dispatch(EventDefine::AddInitiative, _id);
}

float ReboundBall::Degrees(int rotateDir) {
    switch (rotateDir) {
        case 1:
            return -60;
        case 2:
            return 60;
        default:
            return 0;
    }
}

int ReboundBall::GetSideNeighborDir(int side) const {
    static constexpr int Left[] = {3, 2, 4}, Right[] = {0, 5, 1};
    const int wall = RotateDir();
    if (wall < 0 || wall > 2) return 0;
    return side == 0 ? Left[wall] : Right[wall];
}

bool ReboundBall::NotSameReboundInSide(int side) const {
    const int cell = ConvertCoord::Neighbors(_index)[size_t(GetSideNeighborDir(side))];
    const auto* other = dynamic_cast<const ReboundBall*>(Model().GetBallBaseByIndex(cell));
    return other && other->RotateDir() != RotateDir();
}

bool ClockBall::IsOnScreen() const {
    return std::ranges::binary_search(Model().GetScreenAllBallList(), _index);
}

void ClockBall::ClockBallInitative() {
    if (!_wasOnScreen || !IsOnScreen() || _bubbleState != ::BubbleState::None) return;
    if (_addNum > 0) _addNum--;
    if (_addNum > 0) return;
    Model().ReplaceBallsDic(_index, Model().CreateNewBallData(PlainBallId(Model().RandomCurScreenColor())));
}

int AddSubBall::LauncherBalls() const {
    if (!_isChangeNum) return 0;
    return _isAdd ? _addNum : -1;
}

void AddSubBall::SetBallConfig(const ::BallConfig& config) {
    NormalBall::SetBallConfig(config);
    _addNum = std::max(0, config.Param());
    _isAdd = _addNum > 0;
}

int AddSubBall::OnEliminateBall() {
    const int result = NormalBall::OnEliminateBall();
    if (result == Eliminated) _isChangeNum = true;
    return result;
}

bool FragileBall::OnCrash(BallBase& landed) {
    if (BallBase::OnCrash(landed)) return true;
    _wipeType = ::WipeType::Crash;
    Model().AddWipeBallList(Model().NewWipeRecord(*this, SkillType::None), {_ballHex});
    Model().AddTargetBall(_index);
    return false;
}

CloudBall::CloudBall() {
    _isFloat = true;
    _InitiaType = ::InitiativeType::Normal;
}

void CloudBall::OnInitiative() {
    BallBase::OnInitiative();
    const bool touched = std::ranges::any_of(ConvertCoord::Neighbors(_index), [](int cell) {
        const BallBase* ball = Model().GetBallBaseByIndex(cell);
        return ball && !ball->IsWiped();
    });
    if (!touched) RemoveCloudBall();
}

void CloudBall::RemoveCloudBall() {
    if (OnEliminateBall() != Eliminated) {  // it only loses the element that kept it
        EnumEventIntParam::Dispatch(EventDefine::AddInitiative, _id);
        return;
    }
    Model().AddWipeBall(*this, SkillType::None);
    EnumEventIntParam::Dispatch(EventDefine::InitiativeWipe, _index);
}

int WolfBall::FairyAimType() const {
    const int result = BallBase::FairyAimType();
    return result ? result : 1;
}

bool WolfBall::OnCrash(BallBase& landed) {
    if (BallBase::OnCrash(landed)) return true;
    Model().AddWipeBallList(Model().NewWipeRecord(*this, SkillType::None), {landed.BallHex()});
    Model().AddTargetBall(_index);
    OnCrashEvent();
    return false;
}

int SafeCatBall::OnEliminateBall() {
    const int result = NormalBall::OnEliminateBall();
    if (result == Eliminated && _colorType != EColorType::None) CountAsSaved();
    return result;
}

void SafeCatBall::OnDropBall() {
    CountAsSaved();
}
