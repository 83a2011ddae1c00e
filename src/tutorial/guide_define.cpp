/*
 * Answers the tutorial's questions from constant tables: a level gives its step ids and its free
 * skill, and a step id gives the goal, the layout of the overlay and the text key. Each lookup
 * builds its own static table on first use and searches it through Find, so the spans and pointers
 * handed out stay valid while the game runs. A missing key isn't an error; it gives an empty span,
 * null or SkillType::None. A new step needs a row in GuideItems and a place in GuideLevels.
 */
#include "tutorial/guide_define.h"

#include <map>

#include "board/board_hosts.h"

namespace {

using enum GuideAimType;
using enum SkillType;

// Returns a pointer into `table` and not a copy, so the table must outlive the caller's use of the
// row. Null means that the key is missing.
template <class Row>
const Row* Find(const std::map<int, Row>& table, int key) {
    const auto found = table.find(key);
    return found == table.end() ? nullptr : &found->second;
}

}  // namespace

// The order within a row is the order of play, since GuideGameData collects the steps in this
// sequence and advances by index. A level without a row gets an empty span, and its attempt runs
// without locks.
std::span<const int> GuideDefine::GuideLevels(int level) {
    // Level 5 first asks for a shot (step 28, RoundEnd) and then for arming ThreeCircle (step 5).
    // Level 13 arms LineLaser (12) and then waits for a shot with it (35). The ids needn't ascend,
    // as 44, 43, 45 in level 201 show, so sorting a row would change the tutorial. Of two rows
    // with the same key, the map silently keeps one.
    static const std::map<int, std::vector<int>> table = {{1, {47}},       {2, {4}},        {3, {3}},
                                                          {5, {28, 5}},    {8, {29, 8}},    {10, {30, 9}},
                                                          {13, {12, 35}},  {14, {13, 36}},  {15, {31, 14}},
                                                          {16, {59}},      {17, {32, 16}},  {18, {33, 17}},
                                                          {19, {18, 37}},  {20, {19}},      {21, {20}},
                                                          {30, {21}},      {31, {22}},      {41, {24}},
                                                          {51, {25}},      {61, {23}},      {71, {26}},
                                                          {81, {27}},      {91, {34}},      {101, {38}},
                                                          {131, {40}},     {161, {41}},     {201, {44, 43, 45}},
                                                          {241, {46}},     {301, {48}},     {361, {49}},
                                                          {421, {50, 51}}, {481, {52}},     {601, {55}},
                                                          {661, {56}},     {721, {57, 58}}, {781, {60}},
                                                          {841, {61}},     {901, {62}},     {1001, {63}},
                                                          {1101, {64}},    {1201, {65}},    {1301, {66}},
                                                          {1401, {67}}};
    // The span refers to the vector inside the static table; a span over a local copy would
    // dangle.
    const std::vector<int>* steps = Find(table, level);
    return steps ? std::span<const int>(*steps) : std::span<const int>();
}

// GuideGameData holds these pointers for a whole attempt, which works because the table doesn't
// change once it is built. It leaves out a step for which this returns null.
const GuideItemDefine* GuideDefine::GuideItems(int step) {
    // AddSkill rows name the full set to arm, because the comparison is exact: step 9 wants
    // ThreeCircle | OneCol, and neither one alone completes it. The mask of such a combined step
    // is the AND of the single ones: 0xfffb & 0xfff7 is 0xfff3 in step 9, and a further & 0xffef
    // gives 0xffe3 in step 16. ItemSkillEnd rows repeat the skill armed by the step before them in
    // their level. BallArrive rows list the accepted cells; where the list is empty, as in step
    // 61, the cells marked by the level decide.
    static const std::map<int, GuideItemDefine> table = {
        {1, {RoundEnd, 0xfffe}},
        {2, {HintAffirm, 0xffff}},
        {3, {TouchEnd, 0xfffe}},
        {4, {SwapBall, 0xfffd}},
        {5, {AddSkill, 0xfffb, ThreeCircle}},
        {6, {BallArrive, 0xfffe, {}, {435, 436}}},
        {7, {AddSkill, 0xfffb, ThreeCircle}},
        {8, {AddSkill, 0xfff7, OneCol}},
        {9, {AddSkill, 0xfff3, ThreeCircle | OneCol}},
        {10, {BallArrive, 0xfffe, {}, {307, 308, 311, 312}}},
        {11, {HintAffirm, 0xffff}},
        {12, {AddSkill, 0xffbf, LineLaser}},
        {13, {AddSkill, 0xff7f, RemoveColor}},
        {14, {AddSkill, 0xffef, OneRow}},
        {15, {HintAffirm, 0xffff}},
        {16, {AddSkill, 0xffe3, ThreeCircle | OneCol | OneRow}},
        {17, {AddSkill, 0xffdf, ThreeArea}},
        {18, {AddSkill, 0x0eff, FourSkill}},
        {19, {BallArrive, 0xfffe, {}, {189, 190}}},
        {20, {BallArrive, 0xfffe, {}, {242}}},
        {21, {BallArrive, 0xfffe, {}, {705, 708, 715, 719, 726, 727, 737, 739, 748, 749}}},
        {22, {HintAffirm, 0xffff}},
        {23, {BallArrive, 0xfffe, {}, {254, 255, 256, 257, 258, 259, 260}}},
        {24, {HintAffirm, 0xffff}},
        {25, {HintAffirm, 0xffff}},
        {26, {BallArrive, 0xfffe, {}, {404}}},
        {27, {BallArrive, 0xfffe, {}, {468, 469}}},
        {28, {RoundEnd, 0xfffe}},
        {29, {RoundEnd, 0xfffe}},
        {30, {RoundEnd, 0xfffe}},
        {31, {RoundEnd, 0xfffe}},
        {32, {RoundEnd, 0xfffe}},
        {33, {RoundEnd, 0xfffe}},
        {34, {BallArrive, 0xfffe, {}, {288, 289}}},
        {35, {ItemSkillEnd, 0xfffe, LineLaser}},
        {36, {ItemSkillEnd, 0xfffe, RemoveColor}},
        {37, {ItemSkillEnd, 0xfffe, FourSkill}},
        {38, {BallArrive, 0xfffe, {}, {370, 381, 380}}},
        {39, {HintAffirm, 0xffff}},
        {40, {BallArrive, 0xfffe, {}, {361, 362, 363}}},
        {41, {BallArrive, 0xfffe, {}, {278, 288, 289}}},
        {42, {BallArrive, 0xfffe, {}, {278, 288, 289}}},
        {43, {RoundEnd, 0xfffe}},
        {44, {BallArrive, 0xfffe, {}, {572}}},
        {45, {HintAffirm, 0xffff}},
        {46, {BallArrive, 0xfffe, {}, {215}}},
        {47, {TouchEnd, 0xfffe}},
        {48, {BallArrive, 0xfffe, {}, {603, 604}}},
        {49, {TouchEnd, 0xfffe}},
        {50, {BallArrive, 0xfffe, {}, {351, 352}}},
        {51, {RoundEnd, 0xfffe}},
        {52, {BallArrive, 0xfffe, {}, {368, 379}}},
        {53, {RoundEnd, 0xfffe}},
        {54, {BallArrive, 0xfffe, {}, {377, 387}}},
        {55, {SwapBall, 0xfffd}},
        {56, {BallArrive, 0xfffe, {}, {341, 350, 351, 352, 353}}},
        {57, {BallArrive, 0xfffe, {}, {393, 394}}},
        {58, {RoundEnd, 0xfffe}},
        {59, {AddSkill, 0xffef, OneRow}},
        {60, {BallArrive, 0xfffe, {}, {433, 434, 435, 436, 437, 438}}},
        {61, {BallArrive, 0xfffe}},
        {62, {BallArrive, 0xfffe}},
        {63, {BallArrive, 0xfffe}},
        {64, {BallArrive, 0xfffe}},
        {65, {HintAffirm, 0xffff}},
        {66, {BallArrive, 0xfffe}},
        {67, {BallArrive, 0xfffe}},
    };
    return Find(table, step);
}

// An empty row differs from a missing one: steps 43, 51 and 53 return a define with default
// values, while step 1 has no row and returns null.
const GuideViewDefine* GuideDefine::GuideViewConfig(int step) {
    // The outer braces belong to the optional or the list, the inner ones to the point: {{0, 560}}
    // holds one point, {} holds none, and {{0, 0}} would be a real point at the origin. Trailing
    // parts that a step doesn't use are left out and keep their defaults.
    static const std::map<int, GuideViewDefine> table = {
        {3, {130, {{0, -800}}, {}, {{228, 524}, {490, 200}}, {{490, 200}, {228, 524}}}},
        {6, {224, {{0, 560}}, {{0, 255}}, {{0, 211}}}},
        {10, {364, {{0, 614}}, {{-197, 82}}, {{0, 125}}}},
        {19, {303, {{0, 659}}, {{11, 167}}, {{0, 231}}}},
        {20, {250, {{0, 503}}, {{-439, 15}}, {{-401, 128}}}},
        {21, {245, {{0, 614}}, {{-151, 124}}, {{-195, 244}}}},
        {22, {215, {{0, 533}}, {{0, -72}}, {{0, 173}}}},
        {23, {251, {{0, 458}}, {{-13, 44}}, {{0, 82}}}},
        {24, {200, {{0, 423}}, {{0, -132}}, {{0, 98}}}},
        {25, {200, {{0, 665}}, {{-245, 110}}, {{-245, 340}}}},
        {26, {251, {{0, 478}}, {{0, 95}}, {{0, 102}}}},
        {27, {230, {{0, 472}}, {{171, 25}}, {{40, 100}}}},
        {34, {240, {{0, 498}}, {{0, 95}}, {{0, 133}}}},
        {38, {224, {{0, 560}}, {{-249, 206}}, {{-253, 211}}}},
        {40, {224, {{0, 560}}, {{-4, 206}}, {{0, 211}}}},
        {41, {224, {{0, 604}}, {{-4, 206}}, {{0, 211}}}},
        {42, {224, {{0, 604}}, {{-4, 206}}, {{0, 211}}}},
        {43, {}},
        {44, {224, {{0, 609}}, {{-4, 280}}, {{0, 260}}}},
        {46, {340, {{0, 678}}, {{-4, 100}}, {{0, 213}}}},
        {47, {0, {}, {{-185, -19}}, {}}},
        {48, {300, {{0, 546}}, {{10, 2}}, {{0, 77}}}},
        {49, {220, {{0, 684}}, {}, {{367, 303}}, {{357, 312}, {82, 333}}}},
        {50, {280, {{0, 773}}, {{5, 321}}, {{-10, 368}}}},
        {51, {}},
        {52, {208, {{0, 603}}, {{-467, 191}}, {{-405, 245}}}},
        {53, {}},
        {54, {208, {{0, 774}}, {{406, 261}}, {{404, 276}}}},
        {55, {400, {{0, 800}}, {}, {{0, 300}}}},
        {56, {208, {{0, 405}}, {{5, -5}}, {{0, 24}}}},
        {57, {215, {{0, 600}}, {{25, 140}}, {{0, 227}}}},
        {60, {356, {{0, 781}}, {{25, 140}}, {{0, 300}}}},
        {61, {297, {{0, 600}}, {{25, 140}}, {{0, 174}}}},
        {62, {250, {{0, 600}}, {}, {{0, 80}}}},
        {63, {250, {{0, 615}}, {}, {{0, 240}}}},
        {64, {250, {{0, 600}}, {}, {{0, 60}}}},
        {65, {150, {{0, 533}}, {{0, -7}}, {{0, 173}}}},
        {66, {250, {{0, 600}}, {{25, 140}}, {{0, 80}}}},
        {67, {250, {{0, 600}}, {{25, 140}}, {{0, 155}}}},
    };
    return Find(table, step);
}

// Null for a step without a text, such as 35, 43 or 47, so callers must check before building a
// string from it.
const char* GuideDefine::GuideExplain(int step) {
    // The numbers in the keys don't follow the step ids: step 28 has 100007 and step 5 has 100008,
    // which is the order in which level 5 plays them.
    static const std::map<int, const char*> table = {
        {1, "^guide_base_100002"},  {2, "^guide_base_100003"},  {3, "^guide_base_100005"},  {4, "^guide_base_100006"},
        {5, "^guide_base_100008"},  {6, "^guide_base_100009"},  {7, "^guide_base_100010"},  {8, "^guide_base_100012"},
        {9, "^guide_base_100015"},  {10, "^guide_ball_110001"}, {11, "^guide_base_100016"}, {12, "^guide_base_100017"},
        {13, "^guide_base_100018"}, {14, "^guide_base_100020"}, {15, "^guide_base_100021"}, {16, "^guide_base_100023"},
        {17, "^guide_base_100025"}, {18, "^guide_base_100026"}, {19, "^guide_base_100027"}, {20, "^guide_ball_110002"},
        {21, "^guide_base_100028"}, {22, "^guide_ball_110003"}, {23, "^guide_ball_110004"}, {24, "^guide_ball_110005"},
        {25, "^guide_ball_110006"}, {26, "^guide_ball_110007"}, {27, "^guide_ball_110008"}, {28, "^guide_base_100007"},
        {29, "^guide_base_100011"}, {30, "^guide_base_100014"}, {31, "^guide_base_100019"}, {32, "^guide_base_100022"},
        {33, "^guide_base_100024"}, {34, "^guide_ball_110009"}, {38, "^guide_ball_110010"}, {39, "^guide_base_100029"},
        {40, "^guide_ball_110011"}, {41, "^guide_ball_110012"}, {42, "^guide_ball_110013"}, {44, "^guide_ball_110014"},
        {45, "^guide_ball_110015"}, {46, "^guide_ball_110016"}, {48, "^guide_ball_110017"}, {49, "^guide_ball_110018"},
        {50, "^guide_ball_110019"}, {52, "^guide_ball_110020"}, {54, "^guide_ball_110021"}, {55, "^guide_ball_110022"},
        {56, "^guide_ball_110023"}, {57, "^guide_ball_110024"}, {59, "^guide_base_100031"}, {60, "^guide_ball_110025"},
        {61, "^guide_ball_110026"}, {62, "^guide_ball_110027"}, {63, "^guide_ball_110028"}, {64, "^guide_ball_110029"},
        {65, "^guide_ball_110030"}, {66, "^guide_ball_110031"}, {67, "^guide_ball_110032"}};
    // Find points at the stored `const char*`, so a hit needs one more dereference to reach the
    // key.
    const auto key = Find(table, step);
    return key ? *key : nullptr;
}

// Goes by level and not by step, so the skill stays free after the level's steps are done. A
// step's own GuideSkill is free as well, but just while that step is the current one.
SkillType GuideDefine::LevelFreeSkill(int level) {
    // These levels go with GuideLevels, where 13 teaches LineLaser, 14 RemoveColor and 19
    // FourSkill; moving those steps to another level means moving the entry here too.
    static const std::map<int, SkillType> table = {{13, LineLaser}, {14, RemoveColor}, {19, FourSkill}};
    const SkillType* skill = Find(table, level);
    return skill ? *skill : SkillType::None;
}
