// Fairies, tops and stars that a wipe sends to other balls. They wait where they came from until their round begins,
// fly to their targets and set off the wipes there.
#pragma once
#include "board/element_ball_info.h"
#include "engine/graphics/geometry.h"

namespace Fairies {

void Send(const ElementBallInfo& record, Point from);  // those of this wipe

}  // namespace Fairies
