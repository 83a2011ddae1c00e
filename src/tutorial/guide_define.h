// The tables of the in-level tutorial: the steps of each level, what they lock, and what the overlay shows.
#pragma once
#include <optional>
#include <span>
#include <vector>

#include "board/board_hosts.h"
#include "engine/base/geometry.h"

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

// World positions and lengths in canvas units. The launcher's and the skills' spotlights are not listed here.
struct GuideViewDefine {
    int LastRow = 0;   // of the board for which these positions were measured; a test compares it with the level
    float Slider = 0;  // radius of the spotlights
    std::optional<Point> ExplainPos;
    std::optional<Point> FingerPos;  // on a HintAffirm step, the tip of the arrow
    std::vector<Point> LightPos;
    std::vector<Point> LinePos;  // the path of a shot, after the launcher
};

struct GuideItemDefine {
    int Id;
    GuideAimType GuideAim;
    GuideSwitch Usable = GuideSwitch::Launch;  // all other input is locked
    SkillType GuideSkill{};
    std::vector<int> TargetIndexs;
    const char* Explain = nullptr;  // a text key
    std::optional<GuideViewDefine> View;
};

struct GuideDefine {
    static inline bool IsGuideOpen = true;  // false disables all tutorials for this session

    static std::span<const int> GuideLevels(int level);  // step ids; empty for most levels
    static const GuideItemDefine* GuideItems(int step);  // null for an unknown id
    static SkillType LevelFreeSkill(int level);          // the skill that is free in that level
};
