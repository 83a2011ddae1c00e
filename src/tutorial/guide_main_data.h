// How far a new player has been led at home: to the first level, then to what its star builds.
#pragma once

enum class GuideID { None = 0, Play = 1000, Buid = 1001, End = 1002 };

struct GuideMainData {
    static bool HasGuide(GuideID step);  // it is the next one
    static void NextGuide();
    static void Verify();  // after the start: players who are further on than the guide have found their way
};
