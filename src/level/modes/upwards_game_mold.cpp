#include "level/modes/upwards_game_mold.h"

#include "board/grid/convert_coord.h"
#include "board/model.h"

namespace {

const GameMold<UpwardsGameMold> UpwardsMode(GameType::Upwards);

constexpr int StartColumn = 4;

}  // namespace

void UpwardsGameMold::InitBallsDic() {
    const int row = ConvertCoord::Row(GetMaxDicIndex());
    _movePos = ConvertCoord::GetOffsetCoord(StartColumn, row + 1);
    _leastRow = 7;
    _maxRow = row + _leastRow;
    CalculateMovePos();
    _movePath.clear();
    _maxProgress = ConvertCoord::Row(_movePos);
    // It may climb before the first shot. Nobody has seen the balls that it leaves behind, so they don't fall.
    EachBall(ConvertCoord::GetOffsetCoord(0, _maxRow), GetMaxDicIndex(), [this](BallBase& ball) {
        UnlistBall(ball);
        LeaveBall(ball);
        RemoveIndex(ball.Index());
        return false;
    });
    GameBase::InitBallsDic();
}

bool UpwardsGameMold::IsOpenCell(int index, int lastRow) const {
    return index >= 0 && ConvertCoord::Row(index) <= lastRow && !GetBallBaseByIndex(index);
}

void UpwardsGameMold::IsEmptyBall(Reached& reached, int from) const {
    for (int next : ConvertCoord::Neighbors(from)) {
        if (IsOpenCell(next, _maxRow) && reached.insert({next, from}).second) IsEmptyBall(reached, next);
    }
}

void UpwardsGameMold::IsEmptyBallPath(int from) {
    _emptyPos.clear();
    std::vector<int> open{from};
    for (size_t i = 0; i < open.size(); i++) {
        for (int next : ConvertCoord::Neighbors(open[i])) {
            if (!IsOpenCell(next, _maxRow + 1)) continue;
            if (_emptyPos.insert({next, next == from ? -1 : open[i]}).second) open.push_back(next);
        }
    }
}

void UpwardsGameMold::CalculateMovePos() {
    _movePath.clear();
    IsEmptyBallPath(_movePos);
    int best = -1;
    for (const auto& [cell, before] : _emptyPos) {
        if (best < 0 || ConvertCoord::Row(cell) < ConvertCoord::Row(best)) best = cell;
    }
    if (best < 0) return;
    const int oldRow = ConvertCoord::Row(_movePos), row = ConvertCoord::Row(best);
    if (row == oldRow && !GetBallBaseByIndex(_movePos)) return;
    for (int cell = best; cell != _movePos; cell = _emptyPos.at(cell)) _movePath.insert(_movePath.begin(), cell);
    _movePos = best;
    if (row <= 7) _leastRow = row <= 3 ? 6 - row : 3;
    _maxRow = row + _leastRow;
    Statistics.FlyLine = oldRow - row;
}

void UpwardsGameMold::FlyEndAction() {
    CalculateMovePos();
    SetOverDropBall(_maxRow);
    UpdateProgress();
}

void UpwardsGameMold::RoundEndAction() {
    ElemInfoDic.clear();
    FlyEndAction();
    GameBase::RoundEndAction();
}

int UpwardsGameMold::GetCurProgress() const {
    return std::max(_maxProgress - ConvertCoord::Row(_movePos), 0);
}

bool UpwardsGameMold::CheckIsWin() const {
    return ConvertCoord::Row(_movePos) == 0;
}

bool UpwardsGameMold::IsEmpty(int index) const {
    return index != _movePos && GameBase::IsEmpty(index);
}

void UpwardsGameMold::InitCurMinMaxIndex() {
    GameBase::InitCurMinMaxIndex();
    _limitedMaxIndex = ConvertCoord::GetColMaxOffset(_maxRow - 1);
    LogGame("Up.InitCurMinMaxIndex: {} {} {} {} {}", _curMinRow, _curMaxRow, _curMinIndex, _curMaxIndex,
            _limitedMaxIndex);
}

int UpwardsGameMold::GetMaxDicRow() const {
    return std::min(_maxRow - 1, ConvertCoord::Row(GetMaxDicIndex()));
}

int UpwardsGameMold::CalculateMeshPos() const {
    return std::max(GetMaxDicRow() - ScreenRow, -5);
}
