// Enums for ball colours, kinds, states and skills. Level files, tables and saves store their values: never renumber.
#pragma once

enum class EColorType { None, Red, Orange, Blue, Green };

enum class BubbleType {
    None,
    Rezoru,
    StartRandom,
    Stone,
    Empty,
    FireBall,
    SnowBall,
    SafeCat,
    IceShell,
    WoodShell,
    FogShell,
    RoundRandom,
    CloudBall,
    WolfBall,
    SpriteBall,
    Turn,
    InfectBall,
    RotateMapBall,
    OneLock,
    LineLock,
    Angle60Lock,
    Angle120Lock,
    EndFetters,
    LineFetters,
    OnOffPet,
    Radial,
    Winnower,
    PlateBall,
    DoubleColorBall,
    WishBottleBall,
    AddSubBall,
    ReboundBall,
    NebulaBall,
    BossBall,
    DyeingBall,
    MirrorBall,
    Variant,
    FireFly,
    Aircraft,
    Hemlet,
    BlackHole,
    GiftBall,
    FistBox,
    Boom2rBall,
    SuperSpriteBall,
    ClockBall,
    ButtonBall,
    GuideIndex = 9999  // marks a cell for the tutorial, no ball
};

const char* NameOf(EColorType color);
const char* NameOf(BubbleType type);

enum class BubbleState { None, Wipe, SkillDestory, Droping, TakeOff, Flying };
enum class WipeType { None, Crash, Match, Skill, Neighbor };
enum class InitiativeType { None, TurnBall, Normal };
enum class FettersType { None, Normal, End, Begin };  // Begin: a lock, which doesn't hold its ball

// Bit flags: the four colour skills can be armed together, and merged wipe records combine their skills.
enum class SkillType {
    None = 0,
    ThreeCircle = 1,
    OneCol = 2,
    OneRow = 4,
    ThreeArea = 8,
    TwoCircle = 16,
    Radial = 32,
    LineLaser = 64,
    RemoveColor = 128,
    OneArea = 256,
    ShortRow = 512,
    ShortCol = 1024,
    FairySkill = 2048,
    FourSkill = 4096,
    WishBottleSkill = 8192,
    CreateNebulaFairy = 16384,
    NebulaFairy = 32768,
    Dyeing = 65536,
    Variant = 131072,
    BlackHole = 262144,
    FistBox = 524288,
    Boom2r = 1048576
};
constexpr SkillType operator|(SkillType a, SkillType b) {
    return SkillType(int(a) | int(b));
}
constexpr bool IsContainSkill(SkillType all, SkillType skill) {
    return (int(all) & int(skill)) > 0;
}

// The colour skills, by the button that arms them
namespace ColorSkills {
constexpr SkillType Red = SkillType::ThreeCircle, Green = SkillType::OneCol, Orange = SkillType::OneRow,
                    Blue = SkillType::ThreeArea, AllColors = Red | Green | Orange | Blue;
}  // namespace ColorSkills

// Hit results: the ball is removed, it is immune, or it stays. An element that absorbs a hit returns its own id.
constexpr int Eliminated = 0, Immune = -1, KeepsBall = 9999;
