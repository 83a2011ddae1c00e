// What this folder calls and higher ones answer (see foundation/neighbours.h).
#pragma once
#include "foundation/neighbours.h"

class BoardLauncher;
class BoardSkills;

namespace Neighbours {

inline Callback<BoardLauncher&()> launcher("launcher");
inline Callback<BoardSkills&()> skills("skills");

}  // namespace Neighbours
