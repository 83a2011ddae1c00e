// A row of flowers, one in play at a time. A flower is cleared when the six cells around its middle are empty. It turns
// with every shot that hits it.
#pragma once
#include "board/game_base.h"

class RotateMapGameMold : public GameBase {
public:
    using GameBase::GameBase;
    std::unique_ptr<GameBase> Copy() const override { return std::make_unique<RotateMapGameMold>(*this); }
    void InitAllBallData() override;
    void InitBallsDic() override;
    int GetCurProgress() const override { return _curProgress; }
    bool CheckIsWin() const override { return _curProgress == _maxProgress; }
    void UpdateProgress() override;
    int CalculateMeshPos() const override { return 0; }
    void RoundEndAction() override;
    const std::vector<EColorType>& GetTotolColors() const override;
    float GetRotateMapAngle() const override { return _angle; }
    void SetRotateMapAngle(float degrees);  // whoever turns the flower says where it stands
    void TouchWalls();                      // it has come to rest: what lies beyond a wall goes

    int GetRotateBallIndex() const;  // the cell of the flower's middle, -1 when all are cleared
    int GetPetalState(int direction) const { return _petalState[size_t(direction)]; }  // 1: a ball is there
    int GetMinIndexInCurProgress() const override;
    bool IsWipeTouchBorder(int index);   // a ball has touched the wall and goes; false when there was none
    Listeners<int> TouchBorderWipeBall;  // its cell

private:
    void AddRotateData();
    void SetCurProgress();
    void WipeLimitBall();

    int _curProgress = 0;  // flowers cleared
    float _angle = 0;
    std::array<int, 6> _petalState{};
    std::vector<int> _rotateList;               // middles
    std::vector<std::vector<int>> _cacheBalls;  // ids of each flower's balls
};
