#include "tutorial/guide_define.h"

#include <algorithm>

#include "board/board_hosts.h"

namespace {

using enum GuideAimType;
using enum SkillType;

const std::vector<GuideItemDefine>& Steps() {
    static const std::vector<GuideItemDefine> steps = {
        {1, TouchEnd, {}, {}, {"", {{-185, -19}}}},
        {2, SwapBall, {}, {}, {"^guide_base_100006"}},
        {3,
         TouchEnd,
         {},
         {},
         {"^guide_base_100005", {}, {{{228, 524}, 130}, {{490, 200}, 130}}, {{490, 200}, {228, 524}}}},
        {5, RoundEnd, {}, {}, {"^guide_base_100007", {{68, 5}}}},
        {5, AddSkill, ThreeCircle, {}, {"^guide_base_100008"}},
        {8, RoundEnd, {}, {}, {"^guide_base_100011", {{68, 5}}}},
        {8, AddSkill, OneCol, {}, {"^guide_base_100012"}},
        {10, RoundEnd, {}, {}, {"^guide_base_100014", {{68, 5}}}},
        {10, AddSkill, ThreeCircle | OneCol, {}, {"^guide_base_100015"}},
        {13, AddSkill, LineLaser, {}, {"^guide_base_100017"}},
        {13, ItemSkillEnd, LineLaser},
        {14, AddSkill, RemoveColor, {}, {"^guide_base_100018"}},
        {14, ItemSkillEnd, RemoveColor},
        {15, RoundEnd, {}, {}, {"^guide_base_100019", {{68, 5}}}},
        {15, AddSkill, OneRow, {}, {"^guide_base_100020"}},
        {16, AddSkill, OneRow, {}, {"^guide_base_100031"}},
        {17, RoundEnd, {}, {}, {"^guide_base_100022", {{68, 5}}}},
        {17, AddSkill, ThreeCircle | OneCol | OneRow, {}, {"^guide_base_100023"}},
        {18, RoundEnd, {}, {}, {"^guide_base_100024", {{68, 5}}}},
        {18, AddSkill, ThreeArea, {}, {"^guide_base_100025"}},
        {19, AddSkill, FourSkill, {}, {"^guide_base_100026"}},
        {19, ItemSkillEnd, FourSkill},
        {20, BallArrive, {}, {189, 190}, {"^guide_base_100027", {{11, 167}}, {{{0, 231}, 303}}}},
        {21, BallArrive, {}, {242}, {"^guide_ball_110002", {{-439, 15}}, {{{-401, 128}, 250}}}},
        {30,
         BallArrive,
         {},
         {705, 708, 715, 719, 726, 727, 737, 739, 748, 749},
         {"^guide_base_100028", {{-151, 124}}, {{{-195, 244}, 245}}}},
        {31, HintAffirm, {}, {}, {"^guide_ball_110003", {}, {{{0, 173}, 215}}}},
        {41, HintAffirm, {}, {}, {"^guide_ball_110005", {}, {{{0, 98}, 200}}}},
        {51, HintAffirm, {}, {}, {"^guide_ball_110006", {}, {{{-245, 340}, 200}}}},
        {61,
         BallArrive,
         {},
         {254, 255, 256, 257, 258, 259, 260},
         {"^guide_ball_110004", {{-13, 44}}, {{{0, 82}, 251}}}},
        {71, BallArrive, {}, {404}, {"^guide_ball_110007", {{0, 95}}, {{{0, 102}, 251}}}},
        {81, BallArrive, {}, {468, 469}, {"^guide_ball_110008", {{171, 25}}, {{{40, 100}, 230}}}},
        {91, BallArrive, {}, {288, 289}, {"^guide_ball_110009", {{0, 95}}, {{{0, 133}, 240}}}},
        {101, BallArrive, {}, {370, 381, 380}, {"^guide_ball_110010", {{-249, 206}}, {{{-253, 211}, 224}}}},
        {131, BallArrive, {}, {361, 362, 363}, {"^guide_ball_110011", {{-4, 206}}, {{{0, 211}, 224}}}},
        {161, BallArrive, {}, {278, 288, 289}, {"^guide_ball_110012", {{-4, 206}}, {{{0, 211}, 224}}}},
        {201, BallArrive, {}, {572}, {"^guide_ball_110014", {{-4, 280}}, {{{0, 260}, 224}}}},
        {201, RoundEnd},
        {201, HintAffirm, {}, {}, {"^guide_ball_110015"}},
        {241, BallArrive, {}, {215}, {"^guide_ball_110016", {{-4, 100}}, {{{0, 213}, 340}}}},
        {301, BallArrive, {}, {603, 604}, {"^guide_ball_110017", {{10, 2}}, {{{0, 77}, 300}}}},
        {361, TouchEnd, {}, {}, {"^guide_ball_110018", {}, {{{367, 303}, 220}}, {{357, 312}, {82, 333}}}},
        {421, BallArrive, {}, {351, 352}, {"^guide_ball_110019", {{5, 321}}, {{{-10, 368}, 280}}}},
        {421, RoundEnd},
        {481, BallArrive, {}, {368, 379}, {"^guide_ball_110020", {{-467, 191}}, {{{-405, 245}, 208}}}},
        {601, SwapBall, {}, {}, {"^guide_ball_110022", {}, {{{0, 300}, 400}}}},
        {661, BallArrive, {}, {341, 350, 351, 352, 353}, {"^guide_ball_110023", {{5, -5}}, {{{0, 24}, 208}}}},
        {721, BallArrive, {}, {393, 394}, {"^guide_ball_110024", {{25, 140}}, {{{0, 227}, 215}}}},
        {721, RoundEnd, {}, {}, {"", {{68, 5}}}},
        {781, BallArrive, {}, {433, 434, 435, 436, 437, 438}, {"^guide_ball_110025", {{25, 140}}, {{{0, 300}, 356}}}},
        {841, BallArrive, {}, {}, {"^guide_ball_110026", {{25, 140}}, {{{0, 174}, 297}}}},
        {901, BallArrive, {}, {}, {"^guide_ball_110027", {}, {{{0, 80}, 250}}}},
        {1001, BallArrive, {}, {}, {"^guide_ball_110028", {}, {{{0, 240}, 250}}}},
        {1101, BallArrive, {}, {}, {"^guide_ball_110029", {}, {{{0, 60}, 250}}}},
        {1201, HintAffirm, {}, {}, {"^guide_ball_110030", {}, {{{0, 173}, 150}}}},
        {1301, BallArrive, {}, {}, {"^guide_ball_110031", {{25, 140}}, {{{0, 80}, 250}}}},
        {1401, BallArrive, {}, {}, {"^guide_ball_110032", {{25, 140}}, {{{0, 155}, 250}}}},
    };
    return steps;
}

GuideSwitch SwitchesOf(SkillType skills) {
    constexpr std::pair<SkillType, GuideSwitch> Switches[] = {
        {ThreeCircle, GuideSwitch::ThreeCircle}, {OneCol, GuideSwitch::OneCol},
        {OneRow, GuideSwitch::OneRow},           {ThreeArea, GuideSwitch::ThreeArea},
        {LineLaser, GuideSwitch::Rocket},        {RemoveColor, GuideSwitch::RemoveColor},
        {FourSkill, GuideSwitch::FourSkill}};
    int found = 0;
    for (const auto& [skill, its] : Switches) {
        if (IsContainSkill(skills, skill)) found |= int(its);
    }
    return GuideSwitch(found);
}

}  // namespace

std::span<const GuideItemDefine> GuideDefine::GuideLevels(int level) {
    const auto steps = std::ranges::equal_range(Steps(), level, {}, &GuideItemDefine::level);
    return {steps.begin(), steps.end()};
}

SkillType GuideDefine::LevelFreeSkill(int level) {
    for (const GuideItemDefine& step : GuideLevels(level)) {
        if (step.GuideAim == ItemSkillEnd) return step.GuideSkill;
    }
    return SkillType::None;
}

GuideSwitch GuideDefine::Usable(const GuideItemDefine& step) {
    switch (step.GuideAim) {
        case AddSkill:
            return SwitchesOf(step.GuideSkill);
        case SwapBall:
            return GuideSwitch::Swap;
        case HintAffirm:
            return GuideSwitch::None;
        default:
            return GuideSwitch::Launch;
    }
}
