// State of the in-level tutorial: the current step and which input it allows. It is the board's host for one attempt;
// every attempt starts at the level's first step.
#pragma once
#include "level/run/run_host.h"
#include "tutorial/guide_define.h"

class GuideGameData final : public RunHost {
public:
    GuideGameData() { LoadGuideGameData(); }
    static GuideGameData* Current();  // null until an attempt has been prepared

    const GuideItemDefine* GetCurGuideInfo() const;  // null when no step is left
    void CompleteHintAffirmGuide() { Complete(GuideAimType::HintAffirm); }
    void CompleteTouchEndGuide() { Complete(GuideAimType::TouchEnd); }

    bool IsHaveGuide() override { return GetCurGuideInfo(); }
    bool IsUseFuction(GuideSwitch function) override;
    bool IsComBallArriveGuide(int cell) override;
    void IsItemSkillGuide(SkillType skill) override;
    bool ItemSkillIsFree(SkillType skill) override;
    bool PayItem(SkillType skill, PropID item) override;
    void CompleteSwapBallGuide() override { Complete(GuideAimType::SwapBall); }
    void CompleteRoundEndGuide() override { Complete(GuideAimType::RoundEnd); }
    void IsComAddSkillGuide(SkillType skills) override;
    void GameOver() override;

    // Not called by the game
    int GuideLevel() const { return _guideLev; }

private:
    void LoadGuideGameData();  // for the level loaded last
    bool Awaits(GuideAimType aim) const;
    void Complete(GuideAimType aim);
    void DoNextGuide();

    std::vector<const GuideItemDefine*> _gameInfos;
    size_t _curIndex = 0;
    int _guideLev = 1;
};
