// The win-streak box (Treat Tin), whose picture fills up with each consecutive win.
#pragma once
#include <algorithm>

#include "engine/graphics/picture.h"

constexpr int MaxStreakWins = 4;

inline Picture WinStreakBox(int wins) {
    constexpr const char* Boxes[] = {"1", "2", "4", "6", "8"};
    return std::string("MagicboxUI/magicboxui_icon_") + Boxes[wins > 0 && wins <= MaxStreakWins ? wins : 0];
}
