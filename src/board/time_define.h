// How fast things move on the board, in units and seconds.
#pragma once

struct TimeDefine {
    float DropSpeed = -12;                           // of a ball that falls, when it begins; or up to 10 more
    float BallFlySpeed = 48;                         // of the shot
    float BalloonSpeed = 10;                         // of the animal that climbs
    float FairySpeed = 0.7f;                         // seconds of a fairy's flight, or up to 0.3 more
    float NormalWipeSpeed = 0.08f;                   // seconds between two rings of an ordinary wipe
    static constexpr float TurnTime = 0.3f;          // seconds in which a turning ball moves its neighbours
    static constexpr float AircraftMoveTime = 1.1f;  // seconds until carried balls have landed

    static constexpr TimeDefine Fast() { return {-14.4f, 62.4f, 11, 0.6f, 0.066667f}; }
};
inline TimeDefine BoardTimes;
