#include "board/pieces/ball_types.h"

#include <iterator>

const char* NameOf(EColorType color) {
    constexpr const char* names[] = {"None", "Red", "Orange", "Blue", "Green"};
    return size_t(color) < std::size(names) ? names[size_t(color)] : names[0];
}

const char* NameOf(BubbleType type) {
    static constexpr const char* names[] = {
        "None",       "Rezoru",      "StartRandom",     "Stone",        "Empty",           "FireBall",
        "SnowBall",   "SafeCat",     "IceShell",        "WoodShell",    "FogShell",        "RoundRandom",
        "CloudBall",  "WolfBall",    "SpriteBall",      "Turn",         "InfectBall",      "RotateMapBall",
        "OneLock",    "LineLock",    "Angle60Lock",     "Angle120Lock", "EndFetters",      "LineFetters",
        "OnOffPet",   "Radial",      "Winnower",        "PlateBall",    "DoubleColorBall", "WishBottleBall",
        "AddSubBall", "ReboundBall", "NebulaBall",      "BossBall",     "DyeingBall",      "MirrorBall",
        "Variant",    "FireFly",     "Aircraft",        "Hemlet",       "BlackHole",       "GiftBall",
        "FistBox",    "Boom2rBall",  "SuperSpriteBall", "ClockBall",    "ButtonBall"};
    static_assert(std::size(names) == size_t(BubbleType::ButtonBall) + 1);
    return size_t(type) < std::size(names) ? names[size_t(type)] : "GuideIndex";
}
