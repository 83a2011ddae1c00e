// Commands that follow the tutorial's instructions, as a player would.
#include "board/game_base.h"
#include "board/game_type.h"
#include "driver.h"
#include "engine/scene/world.h"
#include "tutorial/guide_game_data.h"
#include "ui/popups/ui_mgr.h"

namespace {

void ShootAtOneOf(const std::vector<int>& cells) {
    for (const int cell : cells) {
        try {
            return RunLine(fmt::format("shoot {}", cell));
        } catch (const DriveFailure&) {  // another cell may be reachable
        }
    }
    Fail("none of the {} cells can be reached", cells.size());
}

// During the tutorial, filling a skill is free.
void Arm(SkillType skill, const std::string& button) {
    constexpr double FillTime = 1.5;
    StepSeconds(FillTime);
    RunLine("tap " + button);
    if (GameTypeMgr::Instance().GameModel().HasBallSkill(skill)) return;
    StepSeconds(0.5);  // it is still animating in
    RunLine("tap BuySkill/BuyBtn");
    RunLine("until hidden BuySkill");
    StepSeconds(FillTime);
    RunLine("tap " + button);
}

void ArmAll(SkillType skills) {
    constexpr std::pair<SkillType, const char*> Buttons[] = {
        {SkillType::ThreeCircle, "SkillBg/Skill1"},  {SkillType::OneCol, "SkillBg/Skill2"},
        {SkillType::OneRow, "SkillBg/Skill3"},       {SkillType::ThreeArea, "SkillBg/Skill4"},
        {SkillType::LineLaser, "SkillPanel/Skill0"}, {SkillType::RemoveColor, "SkillPanel/Skill1"},
        {SkillType::FourSkill, "SkillPanel/Skill2"},
    };
    for (const auto& [skill, button] : Buttons) {
        if (IsContainSkill(skills, skill)) Arm(skill, button);
    }
}

void Follow(const GuideItemDefine& step) {
    switch (step.GuideAim) {
        case GuideAimType::AddSkill:
            return ArmAll(step.GuideSkill);
        case GuideAimType::BallArrive:
            return ShootAtOneOf(step.TargetIndexs);
        case GuideAimType::SwapBall:
            return RunLine("tap BornBox");
        case GuideAimType::HintAffirm:
            return RunLine("tap GuideMarsk/PlayBtn");
        case GuideAimType::ItemSkillEnd:  // a laser goes straight up
            return RunLine(step.GuideSkill == SkillType::LineLaser ? "shoot 5" : "play 1");
        default:
            return RunLine("play 1");
    }
}

void TapFinger() {
    const Ref<Node> finger = UIMgr::Instance ? UIMgr::Instance->node->FindBelow("GuideFinger") : nullptr;
    if (!finger || !finger->IsActive()) Fail("no finger points at anything");
    const Size screen = World::ScreenSize();
    const Point at = finger->WorldPosition() * 100, middle = {screen.width / 2, screen.height / 2};
    RunLine(fmt::format("tap {} {}", middle.x + at.x, middle.y - at.y));
}

void FollowGuide(Arguments& arguments) {
    if (Arguments first = arguments; !first.IsEmpty() && first.Word() == "on") {
        arguments = first;
        GuideDefine::IsGuideOpen = true;
        return;
    }
    if (Arguments first = arguments; !first.IsEmpty() && first.Word() == "finger") {
        arguments = first;
        return TapFinger();
    }
    const auto current = [] {
        const GuideGameData* guide = GuideGameData::Current();
        return guide ? guide->GetCurGuideInfo() : nullptr;
    };
    for (int steps = int(arguments.Number(10)); steps > 0 && current(); steps--) {
        const GuideItemDefine* step = current();
        Follow(*step);
        if (current() == step) Fail("that wasn't what the guide waits for");
        RunLine("until ready 20");
    }
}

// Plays the tutorials of these levels to their end.
void PlayTutorials(Arguments& arguments) {
    while (!arguments.IsEmpty()) {
        const std::string level = arguments.Word();
        try {
            RunLine("level " + level);
            RunLine("until ready 20");
            RunLine("until visible GuideMarsk 1");
            RunLine("guide");
            RunLine("until gone GuideMarsk 1");
        } catch (const DriveFailure& failure) {
            Fail("level {}: {}", level, failure.reason);
        }
    }
}

// The tutorial is off by default, since most scripts don't want it.
const bool IsOff = !(GuideDefine::IsGuideOpen = false);
const DriveCommand Guide("guide", "[on | finger | STEPS]", FollowGuide);
const DriveCommand Tutorials("tutorials", "LEVEL...", PlayTutorials);

}  // namespace
