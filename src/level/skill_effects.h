// What a skill shows and sounds like where it strikes.
#pragma once
#include "board/ball_types.h"
#include "engine/graphics/geometry.h"

namespace SkillEffects {

void Play(SkillType skill, Point at);  // nothing for a match
const char* GetSkillSoundName(SkillType skill);

}  // namespace SkillEffects
