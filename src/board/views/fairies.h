// Views of the homing projectiles (fairies, tops, stars) that a wipe releases. They wait at their origin until their
// fairy round begins, then fly to their targets and start the wipes there.
#pragma once
#include "board/pieces/element_ball_info.h"
#include "engine/clips/tween.h"

namespace Fairies {

void CreatFairyList(const ElementBallInfo& record, Point from);  // creates the views of this wipe's fairies
// Flight along a curve that bends towards a random side wall.
Tween MoveBethelPath(Ref<Node> fairy, Point to, double seconds);

}  // namespace Fairies
