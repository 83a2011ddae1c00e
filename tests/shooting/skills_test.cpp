// What the player arms for the next shot.
#include <fmt/core.h>

#include <set>

#include "core/platform_facts.h"
#include "engine/audio/audio_watch.h"
#include "engine/particles/particles.h"
#include "inventory/prop_module.h"
#include "level/bottom_game_ctrl.h"
#include "level/round/skill_effects.h"
#include "level/run/run_host.h"
#include "shooting/ball_skill_ctrl.h"
#include "shooting/born_box_ctrl.h"
#include "shooting/draw_line.h"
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

void FillEnergy(EColorType color) {
    MainGame::Instance->BottomGameTf()->Get<BottomGameCtrl>()->FillEnergy(color);
}

// The level that is played decides which boosters are open.
LevelConf LevelWithBoosters(const std::string& rows) {
    LevelConf level = ReadLevel(rows, "rrrrrr", {}, GameType::CleanAll);
    level.Id = 30;
    return level;
}

int Marks() {
    const auto markers = DrawLine::Instance->node->Find("AimBalls")->Children();
    return int(std::ranges::count_if(markers, [](const Ref<Node>& marker) { return marker->IsOn(); }));
}

int Titles() {
    return bool(MainGame::Instance->node->Find("LeftAT")) + bool(MainGame::Instance->node->Find("RightAT"));
}

class Heard : public Object {
public:
    Heard() {
        OnAudioPlayed().Add({this, [this](const std::string& file) { files.insert(file); }});
    }
    std::set<std::string> files;
};

TEST(Skills, FullColoursAreArmedTogether) {
    const LevelScene level(Rows);
    level.UntilReady();
    GameBase& board = level.Board();
    for (const EColorType color : {EColorType::Red, EColorType::Green}) FillEnergy(color);
    Tap(ColorButton(1));
    EXPECT_EQ(board.BallSkill(), SkillType::None) << "the gauge is still filling";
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
    Inventory().Add(PropID::RocketGun, 1);
    const LevelScene level(LevelWithBoosters(Rows));
    level.UntilReady();
    FillEnergy(EColorType::Red);
    level.Run(1.1);
    Tap(ItemButton(0));
    EXPECT_EQ(level.Board().BallSkill(), SkillType::LineLaser);
    Tap(ColorButton(1));
    EXPECT_EQ(level.Board().BallSkill(), SkillType::LineLaser);
    EXPECT_TRUE(level.Board().IsEnergyFull(EColorType::Red));
}

TEST(Skills, EachShotMarksItsAreaSoundsAndIsPaidFor) {
    using enum EColorType;
    const struct {
        std::vector<EColorType> colors;
        PropID item;
        int marks;
        const char* sound;
    } shots[] = {
        // the boosters first, in the order of their buttons
        {{}, PropID::RocketGun, 10, "game_props_rocket"},
        {{}, PropID::RainbowBall, 25, "game_props_rainbow"},
        {{}, PropID::Whirlwind, 116, "game_skill4"},
        {{Red}, PropID::None, 19, "game_skill_red"},
        {{Red, Orange}, PropID::None, 32, "game_skill_red_orange"},
        {{Red, Orange, Green}, PropID::None, 52, "game_skill3"},
    };
    for (const auto& shot : shots) {
        SCOPED_TRACE(shot.sound);
        const bool isItem = shot.item != PropID::None;
        if (isItem) Inventory().Add(shot.item, 1);
        const std::string rows = fmt::format("{0}\n{0}\nr g r g r g r g r g r", Rows);
        SetHost(std::make_unique<RunHost>());
        const LevelScene level(LevelWithBoosters(rows));
        level.UntilReady();
        for (const EColorType color : shot.colors) FillEnergy(color);
        level.Run(1.1);
        for (const Ref<Node>& button : World::Find("/" + ColorButton(1))->Parent()->Children()) {
            const Ref<BallSkillCtrl> skill = button->Get<BallSkillCtrl>();
            if (skill && level.Board().IsEnergyFull(skill->GetColorType())) button->Get<Button>()->Click();
        }
        if (isItem) Tap(ItemButton(int(&shot - shots)));
        level.Run(0.5);
        EXPECT_EQ(Titles(), 2);
        level.Aim(2);
        level.Run(0.1);
        EXPECT_EQ(Marks(), shot.marks);
        if (isItem) {
            EXPECT_EQ(Inventory().GetPropNum(shot.item), 1) << "the item is consumed only by the shot";
        }
        Heard heard;
        level.Release(2);
        level.UntilRoundEnds();
        EXPECT_TRUE(heard.files.contains(std::string("sounds/") + shot.sound + ".ogg"));
        if (isItem) {
            EXPECT_EQ(Inventory().GetPropNum(shot.item), 0);
        }
    }
}

TEST(Skills, AMergedFairyHitSoundsOnlyForThePartsThatAreSeen) {
    const LevelScene level(Rows);
    level.UntilReady();
    Heard heard;
    SkillEffects::PlayTriBallSkill(SkillType::OneArea | SkillType::TwoCircle | SkillType::ShortCol, {});
    EXPECT_EQ(heard.files, (std::set<std::string>{"sounds/game_skill_blue01.ogg", "sounds/game_skill_green01.ogg"}));
}

TEST(Skills, ALockedBoosterShowsItsTipAndArmsNothing) {
    Inventory().Add(PropID::Whirlwind, 1);
    SetHost(std::make_unique<RunHost>());
    LevelConf conf = LevelWithBoosters(Rows);
    conf.Id = 18;
    const LevelScene level(conf);
    level.UntilReady();
    Tap(ItemButton(2));
    EXPECT_TRUE(World::Find("/UICanvas/GamePanel/BottomImg/Whirlwind")->IsOn());
    EXPECT_EQ(level.Board().BallSkill(), SkillType::None);
}

TEST(Skills, CancellingABoosterDuringASwapRemovesItsTitles) {
    Inventory().Add(PropID::RocketGun, 1);
    const LevelScene level(LevelWithBoosters(Rows));
    level.UntilReady();
    Tap(ItemButton(0));
    level.Run(0.5);
    ASSERT_EQ(Titles(), 2);
    GameTypeMgr::Instance().AddStandbyState(StandbyState::PlayEffect);
    World::Find("/UICanvas/GamePanel")->FindBelow("CancelBtn")->Get<Button>()->Click();
    EXPECT_EQ(Titles(), 0);
}

TEST(Skills, AnArmedBallSparklesOnlyInTheCupOfAStrongDevice) {
    const struct {
        int memory;
        double wait;  // the cup shows the ball after 0.3 s
        bool sparkles;
    } cases[] = {{8000, 0.5, true}, {1024, 0.5, false}, {8000, 0, false}};
    for (const auto& [memory, wait, sparkles] : cases) {
        const int usual = std::exchange(Platform().memory, memory);
        const LevelScene level(Rows);
        level.UntilReady();
        FillEnergy(EColorType::Red);
        level.Run(1.1);
        Tap(ColorButton(1));
        level.Run(wait);
        const Ref<Node> inCup = BornBoxCtrl::Instance->node->Find("SkillPos/skillGo");
        EXPECT_EQ(inCup && inCup->Get<Particles>()->IsEnabled(), sparkles);
        Platform().memory = usual;
        level.Shoot(2);
        const Ref<Node> flying = BornBoxCtrl::Instance->GetLaunchBall()->node->Find("skillGo");
        ASSERT_TRUE(flying) << wait;
        EXPECT_FALSE(flying->Get<Particles>()->IsEnabled());
    }
}

}  // namespace
