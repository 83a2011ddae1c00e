// What this folder calls and higher ones answer (see foundation/neighbours.h).
#pragma once
#include <string>

#include "engine/base/object.h"
#include "foundation/neighbours.h"

class Node;

namespace Neighbours {

inline Callback<Ref<Node>(const std::string& key)> roomNode("roomNode");  // a loaded piece of the room, or null

}  // namespace Neighbours
