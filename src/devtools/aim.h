// Where a shot from the launcher can land: rays that bounce off the walls, as the aim line draws them.
#pragma once
#include <vector>

#include "board/game_base.h"

struct AimTarget {
    int cell = -1;
    int bounces = 0;
    float angle = 0;         // from straight up, to the right
    float x = 0, y = 0;      // where the ray ends
    float toX = 0, toY = 0;  // its last direction
};

class Aim {
public:
    explicit Aim(const GameBase& board);
    // One way to each cell, the one with the fewest bounces.
    std::vector<AimTarget> Targets(float stepDegrees, int mostBounces) const;
    std::vector<int> Crossed(const AimTarget& target) const;  // balloons on the way
    // How far the flower turns that this shot hits, in degrees.
    float Turn(const AimTarget& target) const;

private:
    struct Disc {
        float x, y;
        const BallBase* ball;
    };
    AimTarget Trace(float angle, int mostBounces) const;
    int CellBeside(const Disc& disc, float x, float y) const;
    bool CanLand(int cell) const;

    const GameBase& _board;
    std::vector<Disc> _balls, _bars, _balloons;
    float _top = 0, _turned = 0;  // of the board: the y of its upper wall; radians
    bool _flower = false;
};
