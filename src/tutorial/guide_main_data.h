// A new player's progress through the home tutorial: play the first level, then build the first piece.
#pragma once

enum class GuideID { None = 0, Play = 1000, Buid = 1001, End = 1002 };

struct GuideMainData {
    static inline bool IsHaveGuide = false;  // the overlay is up: no back key, paging or deep links

    static bool HasGuide(GuideID step);  // whether `step` is the pending one
    static void NextGuide();
    static void Verify();  // at start-up: players who are past the guide skip it

    // Not called by the game
    static void StartGuide();  // resets to the build step
};
