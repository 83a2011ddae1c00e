// Prize draw of the capsule machine (gacha).
#pragma once
#include "foundation/prop_id.h"

struct GachaPrize {
    int index = 0;  // index in the prize table, largest prize first
    PropID id{};
    int num = 0;
    bool isDouble = false;  // `num` is already doubled
};

namespace Gacha {
GachaPrize RandomRewards();  // draws and grants a prize, and advances the progress to the next double prize
}
