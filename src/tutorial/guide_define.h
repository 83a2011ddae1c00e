// What the levels explain: the steps of each, in their order, and what shows on the screen meanwhile.
#pragma once
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/graphics/geometry.h"

enum class GuideSwitch;
enum class SkillType;

// What a step waits for. Only that can be done meanwhile.
enum class GuideAimType {
    RoundEnd,      // a shot, and all that it sets off
    AddSkill,      // GuideSkill is armed, all of it and nothing else
    BallArrive,    // a shot into one of TargetIndexs, or into a cell that the level marks
    SwapBall,      // the launcher's balls change places
    HintAffirm,    // "Got It"
    ItemSkillEnd,  // a shot with GuideSkill
    TouchEnd       // a touch, which may be the beginning of an aim
};

// What shows during a step, in canvas units from the middle of the screen. Lights on the launcher and on skills that
// are to be armed come by themselves, and so does what points at them.
struct GuideViewDefine {
    struct Light {
        Point middle;
        float radius;
    };
    std::string Explain;  // the key of its words
    std::optional<Point> FingerPos;
    std::vector<Light> LightPos;
    std::vector<Point> LinePos;  // the way of a shot, from the launcher on
};

struct GuideItemDefine {
    int level;
    GuideAimType GuideAim;
    SkillType GuideSkill{};
    std::vector<int> TargetIndexs;
    GuideViewDefine view;
};

struct GuideDefine {
    static inline bool IsGuideOpen = true;  // false: nobody explains anything until the program starts again

    static std::span<const GuideItemDefine> GuideLevels(int level);  // empty for most
    static SkillType LevelFreeSkill(int level);                      // costs nothing there
    static GuideSwitch Usable(const GuideItemDefine& step);          // what can be done during it
};
