// Particle effects and sounds that play where a skill hits.
#pragma once
#include <string>

#include "board/pieces/ball_types.h"
#include "engine/base/geometry.h"

namespace SkillEffects {

void PlayTriBallSkill(SkillType skill, Point at);  // nothing for a match
void Show(const std::string& key, Point at);       // plays a pooled effect in front of the board

}  // namespace SkillEffects
