// An animal below the balls climbs through the gaps that the player opens; at the top it is free. The board keeps only
// a few rows below it.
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
    void RoundEndAction() override;
    void InitCurMinMaxIndex() override;
    int MaxIndex() const override { return _limitedMaxIndex; }
    void SettleRound(const std::function<void()>& land) override;

    int MovePos() const { return _movePos; }    // the animal's cell
    std::vector<int> MovePath(int from) const;  // the cells from there to where it is now, without the first
    void FlyEndAction();                        // it has arrived, and may climb on

private:
    void IsEmptyBallPath(int from);
    void CalculateMovePos();

    OrderedMap<int, int> _emptyPos;  // cells that it can reach, each with the one before it; -1 for its own
    int _movePos = 0, _shownPos = -1, _leastRow = 7;
    int _maxRow = 0;  // the first row that the board doesn't keep
    int _limitedMaxIndex = 9999;
};
