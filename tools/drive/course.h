// What happened in the level that the driver played last, to be played again by the rules alone.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/base/random.h"
#include "foundation/level_conf.h"
#include "level/headless_game.h"

struct Course {
    struct Shot {
        int cell;
        float angle;       // from straight up, to the right
        std::string left;  // what it left behind
        std::vector<FlowerTurn> turns;
    };
    std::shared_ptr<const LevelConf> level;
    Random random;  // before the level began
    std::vector<Shot> shots;
};
inline Course LastCourse;
