// The animations that build a room's pieces.
#pragma once
#include "engine/scene/routine.h"

class Node;

Routine PlayBuild(Ref<Node> room, Ref<Node> piece);  // activates the piece and plays its build animation
Routine PlayReplay(Ref<Node> room);                  // builds all pieces again
