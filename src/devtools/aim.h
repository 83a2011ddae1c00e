// Where shots from the launcher land on a board that nobody shows. It stands as the level's scene would show it.
#pragma once
#include <vector>

#include "board/game_base.h"
#include "shooting/aim_path.h"

struct AimTarget {
    int cell = -1;
    int bounces = 0;
    float angle = 0;  // from straight up, to the right
    Point touch, touchDirection;
    std::vector<int> crossed;  // balloons on the way
    bool isCut = false;        // the aim line ends at one of them
    float turn = 0;            // degrees by which the shot turns its flower
};

class Aim : public AimBoard {
public:
    explicit Aim(const GameBase& board);
    AimPath Trace(float angle);
    // One way to each cell, the one with the fewest bounces.
    std::vector<AimTarget> Targets(float stepDegrees, int mostBounces);
    std::vector<int> Crossed(int target, float angle);  // the balloons on the way there

    std::span<const AimHit> Cast(Point from, Point direction) override;
    Point CellMiddle(int cell) const override;
    bool CanLand(int cell) const override;
    int CellBesideBar(Point point) const override;

private:
    struct Disc {
        Point middle;
        const BallBase* ball;
    };
    float Turn(const AimTarget& target) const;
    struct Bar {  // a rebound ball
        Point middle;
        float turn, left, right;
    };
    void CastWalls(Point from, Point direction);
    void CastBars(Point from, Point direction);
    void CastDiscs(const std::vector<Disc>& discs, AimHit::What what, Point from, Point direction);
    void AddHit(float distance, AimHit hit);

    const GameBase& _board;
    std::vector<Disc> _balls, _balloons;
    std::vector<Bar> _bars;
    float _boardY = 0, _top = 0;  // of the first row, of the upper wall
    MeshPoint _flower;            // the middle of the one in play

    float _end = 0;  // of the present cast: how far it goes
    std::vector<AimHit> _hits;
};
