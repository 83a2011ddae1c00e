#pragma once
#include <vector>

#include "rewards/prop_view.h"

// What an open popup has shown goes where it belongs: gold and buttons to the counters on its mask, the rest down to
// where levels begin. For co_await: over when all has landed.
Routine FlyRewards(std::vector<Ref<PropView>> views, Ref<Node> mask);
