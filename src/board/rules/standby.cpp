// Standby balls: choosing the landing cells of balls carried off by an aircraft.
#include <algorithm>

#include "board/game_base.h"
#include "board/grid/convert_coord.h"
#include "board/roles.h"
#include "core/list_ex.h"
#include "engine/base/log.h"

namespace {

constexpr int FarFromBoard = 8;  // beyond this distance the search starts at the lowest ball
constexpr int WidestRing = 11;

}  // namespace

void GameBase::ForeachStandbyBalls(const std::function<void(int)>& visit) const {
    for (int id : _standbyBalls) visit(id);
}

bool GameBase::IsFreeForStandby(int index, const OrderedSet<int>& taken) const {
    return index >= _curMinIndex && index <= std::min(_curMaxIndex, MaxIndex()) && IsEmpty(index) &&
           !taken.contains(index);
}

bool GameBase::EndStandby() {
    if (_standbyBalls.empty()) return false;
    _roundStep++;
    InitCurMinMaxIndex();
    OrderedSet<int> taken;
    std::vector<BallBase*> left;
    for (int id : _standbyBalls) {
        BallBase& ball = *GetMadeBall(id);
        if (!FindSameColorSideSpace(ball, taken)) left.push_back(&ball);
    }
    if (left.empty()) return true;
    const std::vector<int> cells = RandomSideSpace(left.size(), taken);
    for (size_t i = 0; i < left.size(); i++) {
        if (CarriesBall* aircraft = left[i]->GetElement<CarriesBall>()) {
            aircraft->SetFlyTarget(cells[i]);
        } else {
            LogError("No find AircraftElement");
        }
    }
    return true;
}

bool GameBase::FindSameColorSideSpace(BallBase& ball, OrderedSet<int>& taken) {
    CarriesBall* aircraft = ball.GetElement<CarriesBall>();
    const bool borrowed = ball.BubbleType() == BubbleType::MirrorBall || ball.BubbleType() == BubbleType::RoundRandom;
    if (!aircraft || ball.ColorType() == EColorType::None || borrowed) return false;
    Hex center = ball.BallHex();
    if (const int deepest = GetMaxBallIndex(true); deepest >= 0) {
        const Hex hex = ConvertCoord::QoffsetToHex(deepest);
        if (hex.Distance(center) > FarFromBoard) center = hex;
    }
    bool found = false;
    for (int ring = 1; ring <= WidestRing && !found; ring++) {
        center.ForeachRing(ring, [&](const Hex& cell) {
            const int index = ConvertCoord::HexToOffset(cell);
            if (index < _curMinIndex || index > _curMaxIndex || IsEmpty(index)) return false;
            const BallBase* other = GetBallBaseByIndex(index);
            if (!other || (!ball.IsMatchBallColor(*other) && !other->IsMatchBallColor(ball))) return false;
            for (int free : ConvertCoord::Neighbors(index)) {
                if (!IsFreeForStandby(free, taken)) continue;
                taken.insert(free);
                aircraft->SetFlyTarget(free);
                return found = true;
            }
            return false;
        });
    }
    return found;
}

std::vector<int> GameBase::RandomSideSpace(size_t count, OrderedSet<int>& taken) {
    std::vector<int> cells;
    const auto take = [&](int index) {
        cells.push_back(index);
        taken.insert(index);
    };
    EachBall(_curMinIndex, _curMaxIndex, [&](const BallBase& ball) {
        if (ball.BubbleState() != BubbleState::None) return false;
        for (int index : ConvertCoord::Neighbors(ball.Index())) {
            if (IsFreeForStandby(index, taken)) take(index);
        }
        return false;
    });
    for (int index = 0; cells.size() < count; index++) {  // terminates: cells below the board are empty
        if (IsEmpty(index) && !taken.contains(index)) take(index);
    }
    ListEx::Shuffle(BoardRandom(), cells, count);
    return cells;
}

void GameBase::UpdateLanding() {
    _roundStep++;
    const OrderedSet<int> flying = _standbyBalls;
    for (int id : flying) {
        BallBase& ball = *GetMadeBall(id);
        if (ball.BubbleState() == BubbleState::Droping) continue;
        if (ball.Index() > MaxIndex()) {
            ball.SetBubbleState(BubbleState::Droping);
            continue;
        }
        ball.SetBubbleState(BubbleState::None);
        UpdateBallIndex(id, ball.Index());
    }
    if (ChangeStandbyToDrop() > 0) RemoveDropBallData();
}

void GameBase::UpdateBallIndex(int id, int index) {
    if (IsHaveBallInIndex(index)) {
        LogError("AddBallIndex._IndexToIdDic: {} {} {}", index, id, GetBallIdByIndex(index));
        LogError("AddBallIndex._sortedIndex: {} {}", index, id);
    } else {
        MapCell(index, id);
    }
    RemoveStandbyBall(id);
}

void GameBase::RebackStandbyBall() {
    for (int id : _standbyBalls) {
        BallBase& ball = *GetMadeBall(id);
        ball.SetBubbleState(BubbleState::None);
        AddBallIndex(ball);
    }
    ClearStandbyBalls();
}
