// How long something still runs, on a ui/OfferClock, which ticks until the time is over.
#pragma once
#include <cstdint>

#include "engine/scene/node.h"

void ShowCountdown(Ref<Node> clock, int64_t seconds);
