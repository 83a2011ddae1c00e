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
    EColorType GetRemoveSkillColor() const {
        return _removeColor;
    }  // what the rainbow ball will take; None for nothing

private:
    struct Marker {
        Ref<Node> node, cell, ring;
        Ref<Sprite> ball;
    };
    void AddMarker();
    void OnAimChange(int target);
    void AddAimBall(const Ref<BallCtrl>& ball);
    void BreatheAimBall(std::span<const int> cells);
    void FindSkillCells(SkillType skill);
    void FindColorNeighbors();
    std::span<const int> ColorCells(const AimPath& path);

    Ref<Node> _parent;
    std::vector<Marker> _markers;  // the first of them are in use
    std::vector<int> _marked;      // cells of those
    std::vector<Ref<BallCtrl>> _aimed;
    int _target = -1;
    std::vector<int> _skillCells, _colorNeighbors;  // around it; for the laser the cells on its way
    EColorType _removeColor = EColorType::None;
};
