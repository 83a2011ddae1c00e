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
        float angle;  // radians clockwise from straight up
        SkillType skill;
        EColorType wiped = EColorType::None;  // by the rainbow ball
        std::vector<int> burnt = {};          // the laser's cells
        std::string left = {};                // the board after the shot, as text; "" if it ended the level
        std::vector<FlowerTurn> turns = {};
    };
    std::shared_ptr<const LevelConf> level;
    Random random;      // before the level began
    int winStreak = 0;  // whose treat tin was opened
    std::vector<Shot> shots;
};
inline Course LastCourse;
