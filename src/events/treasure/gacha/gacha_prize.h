// What a turn of the capsule machine pays.
#pragma once
#include "foundation/prop_id.h"

struct GachaPrize {
    int place = 0;  // in the table of prizes, the greatest first
    PropID id{};
    int num = 0;
    bool isDouble = false;  // already in `num`
};

namespace Gacha {
GachaPrize RandomRewards();  // draws and grants it, and counts towards the next double one
}
