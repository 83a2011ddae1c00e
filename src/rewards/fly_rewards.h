#pragma once
#include <vector>

#include "engine/clips/tween.h"
#include "rewards/prop_view.h"
#include "ui/base_view.h"

// The counters on a popup's mask that its rewards need, with what there was before them.
void ShowCounters(Ref<BaseView> popup, const std::vector<Ref<PropView>>& views, bool isGranted);

// What an open popup has shown goes where it belongs: gold and buttons to the counters on its mask, the rest to what
// uses it. For co_await: over when all has landed.
Routine FlyRewards(std::vector<Ref<PropView>> views, Ref<Node> mask);

// The same for one thing that isn't in a slot. Down to where levels begin, if what uses it can't be seen now.
Tween FlyToPlace(Ref<Node> thing, PropID id);
