// What a shot sets off, in the level's own scene.
#include <algorithm>

#include "board/grid/convert_coord.h"
#include "board/views/create_ball.h"
#include "core/event_bus.h"
#include "foundation/tables/level_conf_mgr.h"
#include "level/modes/chase_boss_game_mold.h"
#include "level/modes/rotate_center_ctrl.h"
#include "level/modes/upwards_game_mold.h"
#include "shooting/ball_fly_ctrl.h"
#include "shooting/draw_line.h"
#include "support/expect_log.h"
#include "support/level_scene.h"
#include "support/told.h"

namespace {

struct Shot {
    SkillType skill = SkillType::None;
    HeadlessShot shot;
    std::string after;  // the level as text
};

// Notes which balloons burst on the way.
class Watch : public Object {
public:
    Watch() { EnumEventIntParam::Register(EventDefine::EmptyBallWipe, {this, &Watch::OnBurst}); }
    std::vector<int> Take() { return std::exchange(_balloons, {}); }

private:
    void OnBurst(int cell) { _balloons.push_back(cell); }
    std::vector<int> _balloons;
};

int SameColors(const GameBase& board, int cell, EColorType color) {
    int count = 0;
    for (const int next : ConvertCoord::Neighbors(cell)) {
        const BallBase* ball = board.GetBallBaseByIndex(next);
        count += ball && ball->IsMatchColor(color);
    }
    return count;
}

// To where most neighbours have the ball's colour.
float ChooseAngle(const GameBase& board) {
    float best = 0;
    int most = -1;
    for (float degrees = -58; degrees <= 58; degrees += 0.5f) {
        const AimPath path = DrawLine::Instance->Trace(LevelScene::Toward(degrees));
        if (path.target < 0 || !BallFlyCtrl::CanStart(path)) continue;
        const int count = SameColors(board, path.target, BornBoxMgr::Instance().GetFirstBabyColor());
        if (count <= most) continue;
        most = count;
        best = degrees;
    }
    return best;
}

void ExpectElements(const BallCtrl& view) {
    std::vector<int> mounted, shown;
    for (const auto& element : view.GetCurBall()->ElementList()) mounted.push_back(element->ElemId());
    for (const Ref<Node>& child : view.node->Children()) {
        const Ref<ElementCtrl> element = child->Get<ElementCtrl>();
        if (element && child->IsOn()) shown.push_back(element->Element().ElemId());
    }
    std::ranges::sort(mounted);
    std::ranges::sort(shown);
    EXPECT_EQ(shown, mounted) << "cell " << view.GetBallIndex();
}

// A view that is mapped to no cell would stay on screen for ever.
void ExpectNoStrayViews(const Node& parent) {
    for (const Ref<Node>& child : parent.Children()) {
        const Ref<BallCtrl> view = child->Get<BallCtrl>();
        if (!view) {
            ExpectNoStrayViews(*child);
        } else if (child->IsActive() && view->CurState != BallState::BORN) {
            EXPECT_TRUE(MainGame::Instance->GetBallCtrlByIndex(view->GetBallIndex()) == view) << child->Name();
        }
    }
}

// Every ball and element of the model has a view in its cell, and there are no other views.
void ExpectViews(const LevelScene& level) {
    const GameBase& board = level.Board();
    int views = 0;
    MainGame::Instance->EachBallCtrl([&](BallCtrl& view) {
        if (view.GetCurBall()->BubbleState() == BubbleState::None && !board.GetBallBaseByBallId(view.Id()))
            return;  // of a later flower
        views++;
        const int cell = view.GetBallIndex();
        EXPECT_EQ(board.GetBallIdByIndex(cell), view.Id()) << "cell " << cell;
        EXPECT_NEAR(Distance(view.node->WorldPosition(), CreateBall::Instance->GetSquareByIndex(cell)), 0, 0.01)
            << cell;
        EXPECT_EQ(view.CurState, BallState::STATIC) << cell;
        EXPECT_FALSE(view.GetCurBall()->IsWaitChangeColor) << cell;
        ExpectElements(view);
        EXPECT_TRUE(view.IsIconHidden() == bool(view.GetCurBall()->GetElement(BubbleType::GiftBall))) << cell;
    });
    EXPECT_EQ(views, board.GameBallNum());
}

// The mode's animal is in its cell too.
void ExpectAnimal(const GameBase& board) {
    const auto* upwards = dynamic_cast<const UpwardsGameMold*>(&board);
    const auto* boss = dynamic_cast<const ChaseBossGameMold*>(&board);
    if (!upwards && !boss) return;
    const Ref<Node> animal = MainGame::Instance->fields.GameRoot->FindBelow(upwards ? "FlyAnimal" : "BossAnimal");
    const int cell = upwards ? upwards->MovePos() : boss->BossPos();
    const Point off = animal->WorldPosition() - CreateBall::Instance->GetSquareByIndex(cell);
    EXPECT_NEAR(off.y, 0, 0.01) << cell;
    EXPECT_NEAR(off.x, 0, upwards ? 0.4 : 0.01) << cell;  // the puppy keeps off the walls
}

void ArmSkill(GameBase& board, SkillType skills) {
    for (int skill = 1; skill <= 8; skill *= 2) {
        if (int(skills) & skill) board.AddBallSkillState(SkillType(skill));
    }
}

// Plays a level in its scene, compares the views with the model after each shot, then replays the shots headless. The
// first shots go to the given cells; after them every third shot uses a skill.
void PlayBothWays(const LevelConf& conf, size_t mostShots, const std::vector<int>& cells = {}) {
    std::vector<Shot> shots;
    {
        const LevelScene level(conf);
        level.UntilReady();
        level.Run(1);
        Watch watch;
        const GameTypeMgr& game = GameTypeMgr::Instance();
        while (game.GameState() == GameState::Playing && shots.size() < mostShots) {
            const size_t number = shots.size();
            const auto skill = SkillType(number >= cells.size() && number % 3 == 2 ? 1 + number % 15 : 0);
            ArmSkill(level.Board(), skill);
            const int left = BornBoxMgr::Instance().GetRemainNum();
            level.Shoot(number < cells.size() ? LevelScene::AngleTo(cells[number]) : ChooseAngle(level.Board()));
            ASSERT_LT(BornBoxMgr::Instance().GetRemainNum(), left) << HeadlessGame::Text();
            HeadlessShot shot{CreateBall::Instance->TargetIndex};
            shot.isCut = DrawLine::Instance->Path().balloon.has_value();
            level.UntilRoundEnds();
            shot.crossed = watch.Take();
            if (RotateCenterCtrl::Instance) shot.turns = RotateCenterCtrl::Instance->Turns();
            shots.push_back({skill, shot, HeadlessGame::Text()});
            if (game.GameState() == GameState::Playing) {
                ExpectViews(level);
                ExpectAnimal(level.Board());
            }
            if (testing::Test::HasFailure())
                FAIL() << "after shot " << shots.size() << " at " << shot.target << "\n" << shots.back().after;
        }
        level.Run(12);
        if (game.GameState() == GameState::Playing) ExpectNoStrayViews(*MainGame::Instance->fields.GameRoot);
        for (const Ref<Node>& parent : {MainGame::Instance->DropBallTf(), MainGame::Instance->SkillEffectTf()}) {
            EXPECT_EQ(parent->ChildCount(), 0) << parent->FirstChild()->Name();
        }
    }
    Play play(conf);
    for (size_t i = 0; i < shots.size(); i++) {
        ArmSkill(play.Board(), shots[i].skill);
        ASSERT_TRUE(play->Shoot(shots[i].shot));
        ASSERT_EQ(HeadlessGame::Text(), shots[i].after) << "after shot " << i + 1 << " at " << shots[i].shot.target;
    }
}

class LevelInItsScene : public testing::TestWithParam<int> {};

TEST_P(LevelInItsScene, GoesAsItsRulesSay) {
    const auto conf = LevelConfMgr::LoadFile(GetParam());
    ASSERT_TRUE(conf);
    PlayBothWays(*conf, 60);
}

INSTANTIATE_TEST_SUITE_P(Some, LevelInItsScene,
                         testing::Values(4, 11, 12, 20, 26, 30, 59, 60, 83, 91, 106, 110, 126, 128, 131, 151, 155, 157,
                                         159, 178, 190));

const std::string Stones = "# # # # # # # # # # #\n # # # # # # # # # #\n";  // the next row begins with cell 21

// Kinds that no shipped level has side by side, but that the editor allows.
struct MixedBoard {
    const char *name, *rows;
    std::vector<int> cells;  // of the shots
    int gift = 3;            // what its boxes hold
};
const MixedBoard MixedBoards[] = {
    {"a turn ball moves what a variant ball has made", "g . . U # # V", {28}},
    {"a button near a variant ball", "g . . . u # V", {28, 35}},
    {"a variant ball replaces the stone under a button", "g . . . k # V", {28, 35}},
    {"an aircraft carries off the target of a gem's fairy", "g . . . . *\n . . . . a", {27}},
    {"a shot into a ghost's cell beside a wolf", "g . . . W F", {26, 27}},
    {"a subtract ball in a gift box", "g . . . . ?", {27}, 57},
    {"a dyeing ball recolours every kind around it", "g . . 2 y D f O", {36}},
    {"a clock runs out beside a changing colour", "g . T c . . . . . . #", {25, 26, 27, 28, 29}},
    {"a variant ball opens a gift box", "g . . . ? # V", {28}},
    {"the aim ends at a balloon in front of a helmet", "g . . r h . . #\n . . . . . . #\n. . . . . @ #", {26}},
    {"a black hole swallows two shots and explodes", "g . . . . H", {37, 37}},
    {"two turn balls carry a cloud away from all balls", "g\n .\n. . . . . . . . . v ~\n . . . . . . . . U", {22}},
};

class MixedKinds : public testing::TestWithParam<size_t> {};

TEST_P(MixedKinds, KeepOneViewForEachBallAndElement) {
    const LevelSigns signs = {{'U', {25}}, {'V', {73}},       {'*', {63}},      {'W', {21}},      {'?', {83}},
                              {'F', {78}}, {'a', {3, 1035}},  {'u', {3, 1039}}, {'h', {1, 1036}}, {'H', {72}},
                              {'D', {68}}, {'2', {48}},       {'y', {76}},      {'f', {31}},      {'T', {71}},
                              {'c', {16}}, {'k', {11, 1039}}, {'v', {26}},      {'~', {20}}};
    const MixedBoard& board = MixedBoards[GetParam()];
    SCOPED_TRACE(board.name);
    LevelConf level = ReadLevel(Stones + board.rows, "rrrrrrrr", signs, GameType::CleanAll);
    level.GiftBallPools = {{0, {board.gift}, {}}};
    PlayBothWays(level, board.cells.size(), board.cells);
}

INSTANTIATE_TEST_SUITE_P(All, MixedKinds, testing::Range(size_t(0), std::size(MixedBoards)));

TEST(Round, AWinStreakBombTakesAButtonOffForGood) {
    const LevelScene level("g u", "rr", {{'u', {3, 1039}}}, GameType::CleanAll);
    level.UntilReady();
    level.Board().WinStreakRandomReplaceOne(1, level.Board().ReplacementId(0));
    level.Run(1);
    EXPECT_FALSE(level.Board().GetBallBaseByIndex(1)->HasElement());
    ExpectViews(level);
}

TEST(Round, ALonelyCloudOnlyLosesItsIceOrButton) {
    for (const int cover : {1001, 1037}) {
        SCOPED_TRACE(cover);
        const LevelScene level(Stones + " \n \n. . . . c", "rr", {{'c', {20, cover}}}, GameType::CleanAll);
        level.UntilReady();
        level.Shoot(LevelScene::AngleTo(21));
        level.UntilRoundEnds();
        level.Run(0.3);  // it breaks
        ASSERT_TRUE(level.At(46));
        EXPECT_FALSE(level.At(46)->HasElement());
        ExpectViews(level);
    }
}

TEST(Round, LooseBallsDoNotWaitForAGiftFarAway) {
    LevelConf conf = ReadLevel("# $ r r r r r r r r .\n . . . . . . . . b", "rr", {{'$', {83}}}, GameType::CleanAll);
    conf.GiftBallPools = {{0, {3}, {}}};
    const LevelScene level(conf);
    level.UntilReady();
    level.Shoot(LevelScene::AngleTo(12));
    const Ref<BallCtrl> loose = level.At(19);
    for (int frame = 0; frame < 120 && level.At(9); frame++) World::RunFrame(1 / 60.0);
    EXPECT_EQ(loose->CurState, BallState::STATIC);
    level.Run(0.15);
    EXPECT_EQ(loose->CurState, BallState::FALLEN);
}

TEST(Round, DispatchesEventsInTheSameOrderWithAndWithoutAScene) {
    using enum EventDefine;
    const std::vector events = {NewBallJoin,        WipeBallList,      CollectDrop,    ColorEnergyChange,
                                GameSmallRoundDrop, GameSmallRoundEnd, GameInitiative, GameClockBallInitiative,
                                GameVictory,        GameFail,          GameRoundEnd};
    const std::vector match = {200, 202, 301, 210, 222, 226, 227, 228, 210, 221};
    const LevelConf conf = ReadLevel(". . . . r r . . . . b", "rr", {}, GameType::CleanAll);
    {
        const LevelScene level(conf);
        level.UntilReady();
        Told told(events);
        level.Shoot(LevelScene::AngleTo(15));
        level.UntilRoundEnds();
        EXPECT_EQ(told.list, match);
    }
    Play play(conf);
    Told told(events);
    EXPECT_TRUE(play.Shoot(15));
    EXPECT_EQ(told.list, match);
    told.list.clear();
    EXPECT_TRUE(play.Shoot(-1));
    EXPECT_EQ(told.list, (std::vector{301, 210, 222, 227, 210, 228, 210, 231, 221}));
    EXPECT_FALSE(play.Shoot(-1));
}

TEST(BossChase, WhatTheBossThrowsIsSeenEvenOnTwoRows) {
    for (int seed = 0; seed < 12; seed++) {
        SCOPED_TRACE(seed);
        const LevelScene level("b g b . . . . . b g b\n g b . . . . . . . g", "rrrrrr", {}, GameType::ChaseBoss);
        level.UntilReady();
        SeedRandom(seed);
        for (int round = 0; round < ChaseBossGameMold::RoundsToSkill; round++) {
            GameTypeMgr::Instance().AddStandbyState(StandbyState::PlayEffect);
            level.Board().FlyBallTouchBottom();
            level.UntilRoundEnds();
        }
        ASSERT_FALSE(dynamic_cast<ChaseBossGameMold&>(level.Board()).ReplaceList().empty());
        ExpectViews(level);
        ExpectAnimal(level.Board());
    }
}

TEST(Upwards, ThePuppyIsNeverCarriedDownToTheTable) {
    const LevelScene level(*LevelConfMgr::LoadFile(24));
    level.UntilReady();
    level.Run(1);
    ArmSkill(level.Board(), SkillType(15));
    level.Shoot(0);  // clears many rows, so the board slides far down
    const Ref<Node> puppy = MainGame::Instance->fields.GameRoot->FindBelow("FlyAnimal");
    float lowest = puppy->WorldPosition().y;
    for (int frame = 0; frame < 600; frame++) {
        World::RunFrame(1 / 60.0);
        lowest = std::min(lowest, puppy->WorldPosition().y);
    }
    EXPECT_GT(lowest, -2.5);
    ExpectAnimal(level.Board());
}

TEST(RotateMap, TheAimFollowsTheTurningBoard) {
    const LevelScene level(*LevelConfMgr::LoadFile(37));
    level.UntilReady();
    level.Run(1);
    level.Shoot(14);
    level.UntilReady();
    ASSERT_TRUE(RotateCenterCtrl::Instance->IsTurning());
    level.Aim(-8);
    const int first = DrawLine::Instance->Path().target;
    level.Run(2);
    const int now = DrawLine::Instance->Trace(LevelScene::Toward(-8)).target;
    ASSERT_NE(now, first);
    level.Release(-8);
    EXPECT_EQ(CreateBall::Instance->TargetIndex, now);
}

TEST(RotateMap, ALevelWithoutAFlowerDoesNotHang) {
    const LevelScene level("r r b", "rr", {}, GameType::RotateMap);
    EXPECT_TRUE(Logged("None Flower in RotateMap"));
    level.UntilReady();
    level.Shoot(0);
    level.UntilRoundEnds();
}

}  // namespace
