// What the player arms for the next shot.
#include "foundation/data_manager.h"
#include "foundation/user_module.h"
#include "rewards/prop_module.h"
#include "shooting/ball_skill_ctrl.h"
#include "shooting/item_skill_ctrl.h"
#include "support/level_scene.h"

namespace {

constexpr char Rows[] =
    "r g r g r g r g r g r \n"
    " g r g r g r g r g r";

void Tap(const std::string& button) {
    World::Find("/" + button)->Get<Button>()->Click();
}
std::string ColorButton(int number) {
    return "GameRoot/BottomGameObj/SkillBg/Skill" + std::to_string(number);
}
std::string ItemButton(int number) {
    return "UICanvas/GamePanel/BottomImg/SkillPanel/Skill" + std::to_string(number);
}

TEST(Skills, FullColoursAreArmedTogether) {
    const LevelScene level(Rows);
    level.UntilReady();
    GameBase& board = level.Board();
    for (const EColorType color : {EColorType::Red, EColorType::Green}) board.EnergyToFill(color);
    Tap(ColorButton(1));
    EXPECT_EQ(board.BallSkill(), SkillType::None) << "it fills up still";
    level.Run(1.1);
    Tap(ColorButton(1));
    Tap(ColorButton(2));
    EXPECT_EQ(board.BallSkill(), SkillType::ThreeCircle | SkillType::OneCol);
    EXPECT_EQ(board.GetEnergy(EColorType::Red), 0);
    level.Run(1.1);
    Tap(ColorButton(1));
    EXPECT_EQ(board.BallSkill(), SkillType::ThreeCircle | SkillType::OneCol) << "armed and empty: nothing to do";
}

TEST(Skills, AnItemIsArmedAlone) {
    DataManager::Get<UserModule>().Level = 30;  // it is open
    DataManager::Get<PropModule>().Add(PropID::RocketGun, 1);
    const LevelScene level(Rows);
    level.UntilReady();
    level.Board().EnergyToFill(EColorType::Red);
    level.Run(1.1);
    Tap(ItemButton(0));
    EXPECT_EQ(level.Board().BallSkill(), SkillType::LineLaser);
    Tap(ColorButton(1));
    EXPECT_EQ(level.Board().BallSkill(), SkillType::LineLaser);
    EXPECT_TRUE(level.Board().IsEnergyFull(EColorType::Red));
}

}  // namespace
