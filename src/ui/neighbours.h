// What this folder calls and higher ones answer (see foundation/neighbours.h).
#pragma once
#include "engine/base/object.h"
#include "foundation/neighbours.h"
#include "foundation/prop_id.h"

class Node;
class Routine;

namespace Neighbours {

inline Callback<bool()> hasAdChoices("hasAdChoices");    // the player can change their ad consent
inline Callback<bool()> isAdDisabled("isAdDisabled");    // ads are off because they freeze this device
inline Callback<bool()> hasLevelGuide("hasLevelGuide");  // this level has tutorial steps left
inline Callback<bool()> isHomeMoving("isHomeMoving");    // it slides, or rewards fly over it
inline Callback<void()> openLives("openLives");
// Flies spent items from their counter to what they pay for.
inline Callback<Routine(PropID item, int count, Ref<Node> from, Ref<Node> to)> flySpentItems("flySpentItems");

}  // namespace Neighbours
