// Aim markers on the board: the landing cell, or every cell that the armed skill will hit. Also makes the target's
// neighbours react to the aim.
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
    // The colour that the rainbow ball will wipe, or None.
    EColorType SkillCacheColor() const { return _skillCacheColor; }

private:
    struct Marker {
        Ref<Node> node, cell, ring;
        Ref<Sprite> ball;
    };
    void AddMarker();
    const Marker& GetAimBall(size_t index);  // grows the pool as needed
    void SetAimBallPos(int target, bool hasBoardMoved);
    void UpdateLinerSkillAim(const AimPath& path);
    void UpdateSkillAim(const AimPath& path);
    void OnAimChange(int target);
    void AddAimBall(const Ref<BallCtrl>& ball);
    void BreatheAimBall(std::span<const int> cells);
    void FindSkillCells(SkillType skill);
    // The target's neighbours that can give the rainbow ball its colour.
    static std::vector<Ref<BallCtrl>> GetRemoveColorTf(int target);
    EColorType GetRemoveSkillColor(const AimPath& path) const;

    Ref<Node> _parent;
    std::vector<Marker> _markers;  // pool; the first _marked.size() are in use
    std::vector<int> _marked;      // the marked cells
    std::vector<Ref<BallCtrl>> _aimed;
    int _target = -1;
    std::vector<int> _skillCells;           // the skill's area around _target; for the laser the cells on its path
    std::vector<Ref<BallCtrl>> _roundBall;  // from GetRemoveColorTf
    EColorType _skillCacheColor = EColorType::None;
};
