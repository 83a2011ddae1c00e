#include "board/pieces/element_ball_info.h"

#include <algorithm>

#include "board/model.h"

WipeRecord operator+(const ElementBallInfo& first, const ElementBallInfo& second) {
    auto sum = std::make_shared<ElementBallInfo>(first);
    sum->TrigSkill = first.TrigSkill | second.TrigSkill;
    sum->SkillRound = Model().SkillRound();
    for (int fairy : second.TrigFairy) {
        auto& all = sum->TrigFairy;
        if (std::find(all.begin(), all.end(), fairy) == all.end()) all.push_back(fairy);
    }
    for (const auto& [cell, result] : second.WipeMap) {
        if (!sum->WipeMap.insert({cell, result}).second) sum->WipeMap[cell] = ElementBallInfo::TwoHits;
    }
    return sum;
}
