// Headless aiming for the bot: computes where shots land without a scene, using the level scene's geometry.
#pragma once
#include <vector>

#include "board/game_base.h"
#include "shooting/aim_path.h"

struct AimTarget {
    int cell = -1;
    int bounces = 0;
    float angle = 0;  // radians clockwise from straight up
    Point touch, touchDirection;
    std::vector<int> crossed;  // balloons on the way
    bool isCut = false;        // the aim line ends at a balloon
    float turn = 0;            // degrees by which the shot rotates the flower
};

class Aim : public AimBoard {
public:
    explicit Aim(const GameBase& board);
    AimPath Trace(float angle);
    // One shot per reachable cell, the one with the fewest bounces.
    std::vector<AimTarget> Targets(float stepDegrees, int maxBounces);
    std::vector<int> Crossed(int target, float angle);  // cells of the balloons that the shot touches

    std::span<const AimHit> Cast(Point from, Point direction) override;
    Point CellMiddle(int cell) const override;
    bool CanLand(int cell) const override;
    int IsTouchLinkBall(Point point) const override;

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
    float _boardY = 0, _top = 0;  // y of the first row and of the top wall
    MeshPoint _flower;            // centre of the current flower

    float _end = 0;  // distance of the current cast's nearest hit
    std::vector<AimHit> _hits;
};
