// What a player could tap now, for the simulated players.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/node.h"

struct Target {
    std::string path;
    int x, y;                  // canvas units from the top left
    std::string Line() const;  // the script line that taps it
};
// Where to tap the node; null if it takes no taps, or another node or an input block is in the way.
std::optional<Target> TargetOf(const Node& node);
std::vector<Target> Targets();
// World units to canvas units from the top left.
Point CanvasPoint(Point world);
