// Where the player stands in what the level explains, and what may be done meanwhile. It answers the board's questions
// for a run; each run begins with the level's first step.
#pragma once
#include "level/run_host.h"
#include "tutorial/guide_define.h"

class GuideGameData final : public RunHost {
public:
    GuideGameData();                  // of the level that was read last
    static GuideGameData* Current();  // none while no run was readied

    const GuideItemDefine* GetCurGuideInfo() const;  // none when there is nothing to explain, or nothing more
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

private:
    bool Awaits(GuideAimType aim) const;
    void Complete(GuideAimType aim);
    void DoNextGuide();

    std::span<const GuideItemDefine> _gameInfos;  // that are still to come
};
