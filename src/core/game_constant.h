// Compile-time constants of the game.
#pragma once

namespace GameConstant {

constexpr double FrameTime = 1 / 60.0;  // seconds; for animations that are timed in frames

// The launcher is drawn in coloured segments. No other layout ships.
constexpr bool IsSliceLauncher() {
    return true;
}

}  // namespace GameConstant
