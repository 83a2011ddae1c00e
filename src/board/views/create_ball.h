// Board builder: creates the ball and element views, converts between cells and world positions, and scrolls the board.
#pragma once
#include "board/grid/convert_coord.h"
#include "board/views/ball_ctrl.h"

// The balls on one belt, by id. Not used by the game.
struct ConveyorBelt {
    explicit ConveyorBelt(int ballId) : _axisList{ballId} {}
    std::vector<int> _axisList;
};

class CreateBall : public Component {
public:
    static inline Ref<CreateBall> Instance;  // of the level's scene

    int TargetIndex = -1;  // the aimed cell, or -1
    void InitTarget() { TargetIndex = -1; }
    void SetTargetIndex(int index) { TargetIndex = index; }

    void StartCreate();                                 // fills the model's board and creates its views
    Ref<BallCtrl> ShowBall(BallBase& ball, int index);  // creates its view and maps it to the cell
    Ref<BallCtrl> CreateNewBallObject(BallBase& ball, Ref<Node> parent, Point position);
    Ref<ElementCtrl> CreateElementObject(ElementBase& element, BallCtrl& ball);
    // Creates an effect that scrolls and turns with the balls.
    Ref<Node> PlaceOnBoard(const std::string& key, Point position) const;

    Point GetSquareByIndex(int index) const;      // world position of a cell's centre, also beyond the last row
    int GetMeshIndexByPos(Point position) const;  // the nearest free cell; -1 outside a flower
    Ref<Node> GetBallParent() const { return GetRotateParent(-1); }
    Ref<Node> GetRotateParent(int flower) const;       // -1: the one in play; null beyond the last
    Ref<Node> GetRotateBox() const { return _balls; }  // the root of all balls and flowers
    static float RotateBoxY(int flower);               // the box's y while this flower is in play

    // The board's position when scrolled by `rows`; by default the model's value.
    Point CalculateMeshPos(std::optional<int> rows = {}) const;
    void MoveMeshes(Action then = {});  // scrolls there, then calls back; at once if already there
    bool IsMoving() const { return bool(_slide); }

    void OnCreate() override;

private:
    int GetRotateMeshIndexByPos(Point at) const;
    int FreeCellNear(MeshPoint cell, Point at) const;
    struct CellPosition {
        Ref<Node> parent;
        Point at;  // local position
    };
    CellPosition PositionOf(int index) const;
    void MakeFlowers();
    void OnNewBall(BallBase& ball);
    Routine Slide();

    Ref<Node> _meshes, _balls;
    Ref<Node> _staging;                    // inactive parent, so that new views start only once they are positioned
    std::vector<Ref<Node>> _rotateParent;  // one for each flower of a rotating board
    Listeners<> _moved;
    RoutineHandle _slide;
};

// Moves `from` towards `to` by at most `step`.
Point MoveTowards(Point from, Point to, float step);
