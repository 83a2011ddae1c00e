// What an aim shows on the board: the cell where the shot will lie or all that an armed skill will take, and how the
// neighbours of that cell take it.
#pragma once
#include <span>
#include <vector>

#include "board/views/ball_ctrl.h"
#include "shooting/aim_path.h"

class AimMarkers {
public:
    void Prepare(Ref<Node> parent);
    void Show(const AimPath& path, bool hasBoardMoved);
    void CancelAimBall();  // also ends the reactions of the balls around the target
    void LockedAim();      // the shot is released: the balls around the target keep their reaction
    // What the rainbow ball will take; None for nothing.
    EColorType SkillCacheColor() const { return _skillCacheColor; }

private:
    struct Marker {
        Ref<Node> node, cell, ring;
        Ref<Sprite> ball;
    };
    void AddMarker();
    const Marker& GetAimBall(size_t place);  // makes more when they have run out
    void SetAimBallPos(int target, bool hasBoardMoved);
    void UpdateLinerSkillAim(const AimPath& path);
    void UpdateSkillAim(const AimPath& path);
    void OnAimChange(int target);
    void AddAimBall(const Ref<BallCtrl>& ball);
    void BreatheAimBall(std::span<const int> cells);
    void FindSkillCells(SkillType skill);
    void GetRemoveColorTf(int target);  // into _roundBall
    EColorType GetRemoveSkillColor(const AimPath& path) const;

    Ref<Node> _parent;
    std::vector<Marker> _markers;  // the first of them are in use
    std::vector<int> _marked;      // cells of those
    std::vector<Ref<BallCtrl>> _aimed;
    int _target = -1;
    std::vector<int> _skillCells;           // around it; for the laser the cells on its way
    std::vector<Ref<BallCtrl>> _roundBall;  // its neighbours whose colour the rainbow ball can take
    EColorType _skillCacheColor = EColorType::None;
};
