#include "tutorial/guide_game_data.h"

#include "board/game_base.h"
#include "board/game_type.h"
#include "core/event_bus.h"
#include "foundation/saves/user_module.h"
#include "inventory/prop_module.h"
#include "level/run/game_data_mgr.h"
#include "support/player_test.h"

namespace {

class LevelGuide : public PlayerTest {
protected:
    LevelGuide() {
        EnumEvent::Register(EventDefine::GuideChange, [this] { trace += "next "; });
        EnumEvent::Register(EventDefine::GuideSkillChg, [this] { trace += "more "; });
        EnumEvent::Register(EventDefine::GuideLaunch, [this] { trace += "shot "; });
    }
    ~LevelGuide() override { GuideDefine::IsGuideOpen = true; }
    LevelHost& Begin(int level) {
        User().Level = level;
        EXPECT_TRUE(GameDataMgr::Instance().ReadyGame(level));
        return Host();
    }
    std::string trace;
};

TEST_F(LevelGuide, OnlyWhatAStepAsksForCanBeDone) {
    LevelHost& level = Begin(10);
    EXPECT_TRUE(level.IsUseFuction(GuideSwitch::Launch));
    EXPECT_FALSE(level.IsUseFuction(GuideSwitch::Swap));
    EXPECT_TRUE(level.IsComBallArriveGuide(3));
    EXPECT_EQ(trace, "shot ");
    level.CompleteSwapBallGuide();
    level.CompleteRoundEndGuide();
    EXPECT_EQ(trace, "shot next ");

    EXPECT_FALSE(level.IsUseFuction(GuideSwitch::Launch));
    EXPECT_TRUE(level.IsUseFuction(GuideSwitch::ThreeCircle));
    EXPECT_TRUE(level.IsUseFuction(GuideSwitch::OneCol));
    EXPECT_FALSE(level.IsUseFuction(GuideSwitch::OneRow));
    EXPECT_FALSE(level.IsUseFuction(GuideSwitch::Rocket));
    EXPECT_TRUE(level.IsUseFuction(GuideSwitch::None));
    level.IsComAddSkillGuide(SkillType::ThreeCircle);
    EXPECT_TRUE(level.IsHaveGuide());
    level.IsComAddSkillGuide(SkillType::ThreeCircle | SkillType::OneCol);
    EXPECT_EQ(trace, "shot next more next ");
    EXPECT_FALSE(level.IsHaveGuide());
    EXPECT_TRUE(level.IsUseFuction(GuideSwitch::Rocket));

    EXPECT_TRUE(Begin(10).IsHaveGuide());  // played again, it is explained again
    EXPECT_FALSE(Begin(4).IsHaveGuide());
    GuideDefine::IsGuideOpen = false;
    EXPECT_FALSE(Begin(10).IsHaveGuide());
}

TEST_F(LevelGuide, OnlyShotsAtTargetCellsAreAllowed) {
    EXPECT_FALSE(Begin(21).IsComBallArriveGuide(243));
    EXPECT_TRUE(Host().IsComBallArriveGuide(242));
    EXPECT_EQ(trace, "next ");
    LevelHost& level = Begin(21);
    GameTypeMgr::Instance().GameModel().AddGuideIndex(7);  // the level file marks it
    EXPECT_TRUE(level.IsComBallArriveGuide(7));
    EXPECT_FALSE(level.IsHaveGuide());
}

TEST_F(LevelGuide, ABoosterIsFreeWhereItIsExplained) {
    auto& items = Inventory();
    items.Add(PropID::RocketGun, 1);
    LevelHost& level = Begin(13);
    level.IsComAddSkillGuide(SkillType::LineLaser);
    EXPECT_TRUE(level.PayItem(SkillType::LineLaser, PropID::RocketGun));
    level.IsItemSkillGuide(SkillType::LineLaser);
    EXPECT_FALSE(level.IsHaveGuide());
    EXPECT_TRUE(level.PayItem(SkillType::LineLaser, PropID::RocketGun));
    EXPECT_EQ(items.GetPropNum(PropID::RocketGun), 1);
    EXPECT_FALSE(level.ItemSkillIsFree(SkillType::FourSkill));
    EXPECT_TRUE(Begin(15).PayItem(SkillType::LineLaser, PropID::RocketGun));
    EXPECT_EQ(items.GetPropNum(PropID::RocketGun), 0);
}

TEST_F(LevelGuide, WinningDropsTheRemainingSteps) {
    LevelHost& level = Begin(5);
    level.GameOver();
    EXPECT_FALSE(level.IsHaveGuide());
    EXPECT_EQ(trace, "next ");
}

}  // namespace
