// The tin that gets fuller with every level won in a row.
#pragma once
#include <algorithm>

#include "engine/graphics/picture.h"

constexpr int MostWins = 4;

inline Picture WinStreakBox(int wins) {
    constexpr const char* Boxes[] = {"1", "2", "4", "6", "8"};
    return std::string("MagicboxUI/magicboxui_icon_") + Boxes[wins > 0 && wins <= MostWins ? wins : 0];
}
