// Aiming input: draws the aim line while the player touches the screen, and shoots on release.
#pragma once
#include "engine/scene/part.h"
#include "shooting/aim_dots.h"
#include "shooting/aim_markers.h"
#include "shooting/aim_path.h"

struct Touch;

class DrawLine : public Component {
public:
    static inline Ref<DrawLine> Instance;  // of the level's scene

    AimPath Trace(Point direction) const;                                 // where a shot would go now
    const AimPath& Path() const { return _path; }                         // of the last aim
    EColorType WipedColor() const { return _markers.SkillCacheColor(); }  // by the rainbow ball that is aimed now
    Listeners<bool> OnAim;  // true when the line appears, so that UI over the board can get out of the way

    // The line's style: the first ball's colour index; 4 for a skill; 5 for a skill that lacks a target and can't be
    // shot.
    int GetPrefabIndex() const;
    Picture GetCurBallLineMaterial() const;
    Ref<Node> GetBeginGo() const { return TryGetLineBegin(GetPrefabIndex()); }
    Ref<Node> GetEndGo() const { return TryGetLineEnd(GetPrefabIndex()); }
    static void PlaceEnd(Node& end, std::span<const Point> line);  // puts an end marker on the last point
    Ref<Node> TryGetLineBegin(int look) const;                     // null for an unknown style
    Ref<Node> TryGetLineEnd(int look) const;
    static bool HasUseSkill();
    static EColorType GetCurBallColor();

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroy() override;

private:
    void UpdateDrawLine(Point direction);
    void FollowBoard();
    void CheckPrefabChange();
    bool IsShowEmptyPosLine() const;  // the drawn line ends at a balloon
    void Draw();
    void SetStartDirection(Point first);
    void SetEndDirection(std::span<const Point> line);
    void StartFlyBall();
    void LaunchBall();
    void OnCancleLaunch();
    void OnCancleLine();
    void HideLine();

    Part<Node> _aimBallsTf{this, "AimBalls"};
    Ref<AimDots> _line;
    std::array<Ref<Node>, 6> _linesBegin, _linesEnd;  // sparks at the line's ends, by style
    AimMarkers _markers;
    AimPath _path;
    Point _oldDirection;
    std::array<Point, 2> _tracedBoard;  // where the board was at the last trace
    int _curPrefabIndex = -1;           // -1: no line is shown
    bool _touchBegin = false;
};
