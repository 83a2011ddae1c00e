// What a skill shows and sounds like where it strikes.
#pragma once
#include <string>

#include "board/pieces/ball_types.h"
#include "engine/base/geometry.h"

namespace SkillEffects {

void PlayTriBallSkill(SkillType skill, Point at);  // nothing for a match
void Show(const std::string& key, Point at);       // one out of the particle pools, in front of the board

}  // namespace SkillEffects
