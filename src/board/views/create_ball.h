// The board builder: makes the views of balls and elements, knows where the cells lie, and scrolls the board.
#pragma once
#include "board/grid/convert_coord.h"
#include "board/views/ball_ctrl.h"

// The balls on one belt, by id.
struct ConveyorBelt {
    explicit ConveyorBelt(int ballId) : _axisList{ballId} {}
    std::vector<int> _axisList;
};

class CreateBall : public Component {
public:
    static inline Ref<CreateBall> Instance;  // of the level's scene

    int TargetIndex = -1;  // the cell that the aim has chosen for the next shot, -1 for none
    void InitTarget() { TargetIndex = -1; }
    void SetTargetIndex(int index) { TargetIndex = index; }

    void StartCreate();                                 // fills the model's board and shows it
    Ref<BallCtrl> ShowBall(BallBase& ball, int index);  // in this cell, and filed under it
    Ref<BallCtrl> CreateNewBallObject(BallBase& ball, Ref<Node> parent, Point position);
    Ref<ElementCtrl> CreateElementObject(ElementBase& element, BallCtrl& ball);

    Point GetSquareByIndex(int index) const;      // the middle of a cell, also of one that no row reaches yet
    int GetMeshIndexByPos(Point position) const;  // the free cell nearest to it; -1 beside a flower
    Ref<Node> GetBallParent() const { return GetRotateParent(-1); }
    Ref<Node> GetRotateParent(int flower) const;       // -1: the one in play; null beyond the last
    Ref<Node> GetRotateBox() const { return _balls; }  // the parent of all flowers
    static float RotateBoxY(int flower);               // its place while this flower is in play

    // Where the board stands when so many rows are scrolled away; by default as many as its model says.
    Point CalculateMeshPos(std::optional<int> rows = {}) const;
    void MoveMeshes(Action then = {});  // there, then calls back; at once when it is there already
    bool IsMoving() const { return bool(_slide); }

    void OnCreate() override;

private:
    int GetRotateMeshIndexByPos(Point at) const;
    int FreeCellNear(MeshPoint cell, Point at) const;
    struct Place {
        Ref<Node> parent;
        Point at;  // in it
    };
    Place PlaceOf(int index) const;
    void MakeFlowers();
    void OnNewBall(BallBase& ball);
    Routine Slide();

    Ref<Node> _meshes, _balls;
    Ref<Node> _workshop;                   // inactive, so that what is made begins its life at its place
    std::vector<Ref<Node>> _rotateParent;  // one for each flower of a rotating board
    Listeners<> _moved;
    RoutineHandle _slide;
};

// `to`, or as far towards it as `step` reaches.
Point MoveTowards(Point from, Point to, float step);
