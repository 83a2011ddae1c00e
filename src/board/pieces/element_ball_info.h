// The record of one wipe: what set it off and how each ball took it. Views play it.
#pragma once
#include <memory>
#include <vector>

#include "board/pieces/ball_types.h"
#include "engine/base/ordered_map.h"

struct ElementBallInfo {
    int TrigBallKey = -1, TrigBallId = -1;  // cell and id of the ball that set it off; -1 for the laser
    SkillType TrigSkill = SkillType::None;
    int SkillRound = 0;
    std::vector<int> TrigFairy;    // its fairies: their places in the board's list of fairies of round SkillRound
    OrderedMap<int, int> WipeMap;  // by cell: 0 went, positive took the hit, TwoHits

    static constexpr int TwoHits = 10000;  // two wipes met here: the view plays a second hit
    void AddHit(int cell, int answer) { WipeMap.insert({cell, answer}); }  // the first answer of a cell stays
};
// Shared, since whoever plays a record sees what is added to it later.
using WipeRecord = std::shared_ptr<ElementBallInfo>;

// Both wipes in one, as if the first ball had set off everything.
WipeRecord operator+(const ElementBallInfo& first, const ElementBallInfo& second);

// Travels with BallColorChange.
struct BallChangeColorParam {
    int Index = -1;
    EColorType OldColor = EColorType::None, NewColor = EColorType::None;
};
