/*
 * Holds the rules of a climbing animal: a search through empty cells finds the uppermost one it
 * can reach, and the board is cut off some rows below. Each arrival may open new gaps, so the
 * search is repeated from the new cell until the position stays the same. A view can animate each
 * stage through MovePos, MovePath and FlyEndAction, while SettleRound runs them all at once.
 */
#include "level/upwards_game_mold.h"

#include "board/convert_coord.h"

namespace {

const GameMold<UpwardsGameMold> mold(GameType::Upwards);

constexpr int StartColumn = 4;

}  // namespace

void UpwardsGameMold::InitBallsDic() {
    const int row = ConvertCoord::Row(GetMaxDicIndex());
    _movePos = ConvertCoord::GetOffsetCoord(StartColumn, row + 1);
    _leastRow = 7;
    // Needed before the search, which goes no lower than row _maxRow + 1.
    _maxRow = row + _leastRow;
    CalculateMovePos();
    _shownPos = _movePos;
    _maxProgress = ConvertCoord::Row(_movePos);
    GameBase::InitBallsDic();
}

// Breadth-first search, so the recorded steps form a shortest path. The start is entered only when
// a neighbour leads back to it: it is missing if it holds a ball or is shut in.
void UpwardsGameMold::IsEmptyBallPath(int from) {
    _emptyPos.clear();
    std::vector<int> open{from};
    for (size_t i = 0; i < open.size(); i++) {
        for (int next : ConvertCoord::Neighbors(open[i])) {
            if (next < 0 || ConvertCoord::Row(next) > _maxRow + 1 || GetBallBaseByIndex(next)) continue;
            if (_emptyPos.insert({next, next == from ? -1 : open[i]}).second) open.push_back(next);
        }
    }
}

void UpwardsGameMold::CalculateMovePos() {
    IsEmptyBallPath(_movePos);
    int best = -1;
    for (const auto& [cell, before] : _emptyPos) {
        if (best < 0 || ConvertCoord::Row(cell) < ConvertCoord::Row(best)) best = cell;
    }
    if (best < 0) return;
    const int oldRow = ConvertCoord::Row(_movePos), row = ConvertCoord::Row(best);
    // A move sideways isn't worth it unless a ball now fills the animal's own cell; then it goes
    // even if that leads down.
    if (row == oldRow && !GetBallBaseByIndex(_movePos)) return;
    _movePos = best;
    // Near the top the board keeps fewer rows: row 7 gives _maxRow 10, row 4 gives 7, and rows 3
    // to 0 all give 6. Further down _leastRow stays as it is.
    if (row <= 7) _leastRow = row <= 3 ? 6 - row : 3;
    _maxRow = row + _leastRow;
    Statistics.FlyLine = oldRow - row;
}

// Follows the recorded steps back from the goal, so it must be called before FlyEndAction replaces
// them with a new search. The size check ends the walk even if the steps never meet `from`.
std::vector<int> UpwardsGameMold::MovePath(int from) const {
    std::vector<int> path;
    for (int cell = _movePos; cell >= 0 && cell != from && path.size() < _emptyPos.size();) {
        path.insert(path.begin(), cell);
        const int* before = _emptyPos.Find(cell);
        cell = before ? *before : -1;
    }
    return path;
}

void UpwardsGameMold::FlyEndAction() {
    CalculateMovePos();
    // PushOff needs the _maxRow that the search has just set.
    PushOff(_maxRow);
    UpdateProgress();
}

void UpwardsGameMold::RoundEndAction() {
    ElemInfoDic.clear();
    FlyEndAction();
    GameBase::RoundEndAction();
}

void UpwardsGameMold::SettleRound(const std::function<void()>& land) {
    while (_shownPos != _movePos) {
        _shownPos = _movePos;
        FlyEndAction();
    }
    CalculateDropOutBall();
    land();
}

int UpwardsGameMold::GetCurProgress() const {
    return std::max(_maxProgress - ConvertCoord::Row(_movePos), 0);
}

bool UpwardsGameMold::CheckIsWin() const {
    return ConvertCoord::Row(_movePos) == 0;
}

bool UpwardsGameMold::IsEmpty(int index) const {
    // The animal isn't a ball in the dictionary, so its cell has to be reported as taken here.
    return index != _movePos && GameBase::IsEmpty(index);
}

void UpwardsGameMold::InitCurMinMaxIndex() {
    GameBase::InitCurMinMaxIndex();
    _limitedMaxIndex = ConvertCoord::GetColMaxOffset(_maxRow - 1);
}

int UpwardsGameMold::CalculateMeshPos() const {
    _curMaxOffset = GetMaxDicIndex();
    return std::max(std::min(_maxRow - 1, ConvertCoord::Row(_curMaxOffset)) - ScreenRow, -5);
}
