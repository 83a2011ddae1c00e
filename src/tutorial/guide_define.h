// The tables of the in-level tutorial: the steps of each level, what they lock, and what the overlay shows.
#pragma once
#include <optional>
#include <span>
#include <vector>

#include "engine/base/geometry.h"

enum class SkillType;

// What completes a step.
enum class GuideAimType {
    RoundEnd = 1,  // a shot, and all that it sets off
    AddSkill,      // exactly GuideSkill is armed
    BallArrive,    // a shot into one of TargetIndexs, or into a cell that the level marks
    SwapBall,      // the launcher's balls are swapped
    HintAffirm,    // a tap on "Got It"
    ItemSkillEnd,  // a shot with GuideSkill
    TouchEnd       // any touch, including one that starts aiming
};

struct GuideItemDefine {
    GuideAimType GuideAim;
    int GuideSwitch;  // bits of the enum GuideSwitch; a set bit locks that input
    SkillType GuideSkill{};
    std::vector<int> TargetIndexs;
};

// World positions and lengths in canvas units. The launcher's and the skills' spotlights are not listed here.
struct GuideViewDefine {
    float Slider = 0;  // radius of the spotlights
    std::optional<Point> ExplainPos;
    std::optional<Point> FingerPos;  // on a HintAffirm step, the tip of the arrow
    std::vector<Point> LightPos;
    std::vector<Point> LinePos;  // the path of a shot, after the launcher
};

struct GuideDefine {
    static inline bool IsGuideOpen = true;  // false disables all tutorials for this session

    static std::span<const int> GuideLevels(int level);  // step ids; empty for most levels
    // By step id; null where the table has no row.
    static const GuideItemDefine* GuideItems(int step);
    static const GuideViewDefine* GuideViewConfig(int step);
    static const char* GuideExplain(int step);   // a text key
    static SkillType LevelFreeSkill(int level);  // the skill that is free in that level
};
