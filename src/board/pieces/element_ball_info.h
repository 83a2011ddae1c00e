// Wipe record: what triggered a wipe and each ball's hit result. The rules write it, the views animate it.
#pragma once
#include <memory>
#include <vector>

#include "board/pieces/ball_types.h"
#include "engine/base/ordered_map.h"

struct ElementBallInfo {
    int TrigBallKey = -1, TrigBallId = -1;  // cell and id of the triggering ball; -1 for the laser
    SkillType TrigSkill = SkillType::None;
    int SkillRound = 0;
    std::vector<int> TrigFairy;    // indexes into GameBase::FairyList[SkillRound]
    OrderedMap<int, int> WipeMap;  // hit result by cell, or TwoHits

    static constexpr int TwoHits = 10000;  // two wipes overlap here: the view plays a second hit
    void AddHit(int cell, int result) { WipeMap.insert({cell, result}); }  // keeps a cell's first result
};
// Shared, so that a view playing the record sees hits that are added later.
using WipeRecord = std::shared_ptr<ElementBallInfo>;

// Merges two wipes, as if the first one's ball had triggered both.
WipeRecord operator+(const ElementBallInfo& first, const ElementBallInfo& second);

// Payload of the BallColorChange event.
struct BallChangeColorParam {
    int Index = -1;
    EColorType OldColor = EColorType::None, NewColor = EColorType::None;
};
