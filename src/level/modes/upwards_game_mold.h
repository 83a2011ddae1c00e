// Rules of the climbing mode: an animal climbs through the gaps that the player opens and wins at the top row. Balls
// more than a few rows below it are dropped.
#pragma once
#include "board/game_base.h"

class UpwardsGameMold : public GameBase {
public:
    using GameBase::GameBase;
    std::unique_ptr<GameBase> Copy() const override { return std::make_unique<UpwardsGameMold>(*this); }
    void InitBallsDic() override;
    int GetCurProgress() const override;
    bool CheckIsWin() const override;
    bool IsEmpty(int index) const override;
    int CalculateMeshPos() const override;
    void UpdateCurMaxOffset() override { _curMaxOffset = GetMaxDicIndex(); }
    void RoundEndAction() override;
    void InitCurMinMaxIndex() override;
    int MaxIndex() const override { return _limitedMaxIndex; }
    bool IsFlying() const override { return !_movePath.empty(); }
    void FlyEndAction() override;

    int MovePos() const { return _movePos; }                        // the animal's cell
    const std::vector<int>& MovePath() const { return _movePath; }  // of its last climb; empty when it stays

    using Reached = OrderedMap<int, int>;  // reachable cell -> previous cell; -1 for the start

    // Not called by the game
    void IsEmptyBall(Reached& reached, int from) const;  // the path search in depth-first order

private:
    int GetMaxDicRow() const;
    bool IsOpenCell(int index, int lastRow) const;
    void IsEmptyBallPath(int from);
    void CalculateMovePos();

    Reached _emptyPos;
    std::vector<int> _movePath;
    int _movePos = 0;
    int _leastRow = 7;  // rows between the animal and _maxRow; fewer near the top
    int _maxRow = 0;    // this row and those below it are dropped
    int _limitedMaxIndex = ConvertCoord::LastCell;
};
