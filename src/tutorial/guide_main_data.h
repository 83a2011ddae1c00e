// A new player's progress through the home guide: to the first level, then to the first build.
#pragma once

enum class GuideID { None = 0, Play = 1000, Buid = 1001, End = 1002 };

struct GuideMainData {
    static inline bool IsHaveGuide = false;  // an overlay holds a control: no back key, no paging, no links

    static bool HasGuide(GuideID step);  // it is the next one
    static void NextGuide();
    static void StartGuide();  // back to the first build
    static void Verify();      // at start-up: players who are past the guide skip it
};
