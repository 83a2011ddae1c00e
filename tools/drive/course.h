// A recording of the level that the driver played last, for replaying it in the headless game.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/base/random.h"
#include "foundation/tables/level_conf.h"
#include "level/headless_game.h"

struct Course {
    struct Shot {
        int cell;
        float angle;       // radians clockwise from straight up
        std::string left;  // the board after the shot, as text; "" if it ended the level
        std::vector<FlowerTurn> turns;
    };
    std::shared_ptr<const LevelConf> level;
    Random random;  // before the level began
    std::vector<Shot> shots;
};
inline Course LastCourse;
