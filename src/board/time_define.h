// Speeds and durations of the board's animations, in world units and seconds.
#pragma once

struct TimeDefine {
    struct Speeds {
        float DropSpeed;        // initial fall speed; randomly up to 10 faster
        float BallFlySpeed;     // the shot
        float BalloonSpeed;     // the climbing animal
        float FairySpeed;       // flight time in seconds; randomly up to 0.3 more
        float SafeCatSpeed;     // a saved pet on its way to the goal
        float NormalWipeSpeed;  // seconds between two rings of a colour match
    };
    static constexpr Speeds Slow = {-12, 48, 10, 0.7f, 10, 0.08f}, Fast = {-14.4f, 62.4f, 11, 0.6f, 11, 0.066667f};
    static inline Speeds Now = Slow;

    static constexpr float TurnTime = 0.3f;          // a turn ball moves its neighbours
    static constexpr float AircraftMoveTime = 1.1f;  // until carried balls have landed

    // Not called by the game
    static void SetSlowSpeed() { Now = Slow; }
    static void SetFastSpeed() { Now = Fast; }
};
