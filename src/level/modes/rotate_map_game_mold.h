// Rules of the rotating board mode: a series of flowers, one in play at a time, which rotates with every hit. A flower
// is cleared when the six cells around its centre are empty.
#pragma once
#include "board/game_base.h"
#include "board/roles.h"

class RotateMapGameMold : public GameBase, public TurnsFlowers {
public:
    using GameBase::GameBase;
    std::unique_ptr<GameBase> Copy() const override { return std::make_unique<RotateMapGameMold>(*this); }
    void InitAllBallData() override;
    void InitBallsDic() override;
    int GetCurProgress() const override { return _curProgress; }
    bool CheckIsWin() const override { return _curProgress == _maxProgress; }
    void UpdateProgress() override;
    int CalculateMeshPos() const override { return 0; }
    void UpdateCurMaxOffset() override {}
    void RoundEndAction() override;
    const std::vector<EColorType>& GetTotolColors() const override;
    float GetRotateMapAngle() const override { return _angle; }
    void TurnTo(float degrees);  // one step of a turn: balls that touch a wall there are wiped
    void TurnBy(float degrees);  // a whole turn at once, in small steps

    int GetRotateBallIndex() const;  // the cell of the flower's middle, -1 when all are cleared
    int GetCurPhase() const;         // petals that hold a ball
    int GetPetalState(int direction) const { return _petalState[size_t(direction)]; }  // 1: a ball is there
    int GetMinIndexInCurProgress() const;      // the first cell of the flower in play
    Listeners<BallBase&> TouchBorderWipeBall;  // for the view

    // Not called by the game
    int GetCenterIndex() const { return std::max(GetRotateBallIndex(), 0); }

private:
    void AddCacheBalls(size_t flower, int index, BallBase& ball);  // it joins the board when its flower comes into play
    void InitRotateData();
    void CleanBallDic();
    bool IsWipeTouchBorder(int index);  // false when the cell is empty
    void WipeTouchBorderBall(BallBase& ball);
    void AddRotateData();
    void SetCurProgress();
    void WipeLimitBall();

    int _curProgress = 0;  // flowers cleared
    float _angle = 0;
    std::array<int, 6> _petalState{};
    std::vector<std::vector<int>> _cacheBalls;  // ids of each flower's balls
};
