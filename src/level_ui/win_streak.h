// The win-streak box (Treat Tin), whose picture fills up with each consecutive win.
#pragma once
#include "engine/graphics/picture.h"
#include "foundation/saves/user_module.h"

inline Picture WinStreakBox(int wins) {
    constexpr const char* Boxes[UserModule::MaxWinStreak + 1] = {"1", "2", "4", "6", "8"};
    return std::string("MagicboxUI/magicboxui_icon_") + Boxes[wins > 0 && wins <= UserModule::MaxWinStreak ? wins : 0];
}
