// Fairies, tops and stars that a wipe sends to other balls. They wait where they came from until their round begins,
// fly to their targets and set off the wipes there.
#pragma once
#include "board/pieces/element_ball_info.h"
#include "engine/clips/tween.h"

namespace Fairies {

void CreatFairyList(const ElementBallInfo& record, Point from);  // those of this wipe
Tween MoveBethelPath(Ref<Node> fairy, Point to,
                     double seconds);  // the flight of any fairy: a curve along one of the walls

}  // namespace Fairies
