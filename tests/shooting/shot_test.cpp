// A shot from touch input to landing, in the level scene.
#include "board/time_define.h"
#include "board/views/create_ball.h"
#include "core/log_help.h"
#include "engine/platform/input.h"
#include "engine/scene/camera.h"
#include "shooting/born_box_ctrl.h"
#include "shooting/draw_line.h"
#include "support/allocations.h"
#include "support/expect_log.h"
#include "support/level_scene.h"

namespace {

class ShotTest : public testing::Test {
protected:
    ~ShotTest() override { ResetInput(); }
    // Each in a frame of its own. Degrees from straight up, to the right.
    static void Finger(InputEvent::Kind kind, float degrees) {
        const float angle = degrees * float(M_PI / 180);
        FingerAt(kind, BornBoxCtrl::Instance->LaunchBallPos() + Point{std::sin(angle), std::cos(angle)} * 4);
    }
    static void FingerAt(InputEvent::Kind kind, Point at) {
        SendInput({kind, 0, ScreenFromWorld(at), {}});
        World::RunFrame(1 / 60.0);
    }
    static bool IsAiming() { return GameTypeMgr::Instance().IsStandHaveState(StandbyState::DrawLine); }
    static int Target() { return CreateBall::Instance->TargetIndex; }
    static Ref<BallCtrl> Flying() { return BornBoxCtrl::Instance->GetLaunchBall(); }
};

TEST_F(ShotTest, TheLineFollowsTheFingerAndTheBallFollowsTheLine) {
    const LevelScene level(
        "r r r r r r r r r r r \n"
        " # # # # . # # # # #");
    level.UntilReady();
    Finger(InputEvent::Press, 0);
    EXPECT_TRUE(IsAiming());
    const int left = Target();
    Finger(InputEvent::Move, 6);
    EXPECT_NE(Target(), left) << "in the same frame";

    const Point cell = CreateBall::Instance->GetSquareByIndex(Target());
    Finger(InputEvent::Release, 6);
    EXPECT_FALSE(IsAiming());
    ASSERT_TRUE(Flying());
    const Point start = BornBoxCtrl::Instance->LaunchBallPos();
    World::RunFrame(1 / 60.0);
    EXPECT_NEAR(Distance(Flying()->node->WorldPosition(), start), 48 / 60.0, 0.01);
    const int frames = int(std::ceil(Distance(start, cell) / (48 / 60.0)));
    for (int i = 0; i < frames; i++) World::RunFrame(1 / 60.0);
    EXPECT_TRUE(level.Board().GetBallBaseByIndex(Target())) << "it lies there now";
}

TEST_F(ShotTest, GivesUpWhereItCannotShoot) {
    const LevelScene level("r r r r r r r r r r r");
    level.UntilReady();
    const int before = BornBoxMgr::Instance().GetRemainNum();
    Finger(InputEvent::Press, 20);
    Finger(InputEvent::Move, 70);
    EXPECT_FALSE(IsAiming()) << "too low";
    Finger(InputEvent::Move, 50);
    EXPECT_TRUE(IsAiming());
    FingerAt(InputEvent::Release, BornBoxCtrl::Instance->LaunchBallPos() - Point{0, 1});
    EXPECT_FALSE(IsAiming()) << "lifted over the cup";
    EXPECT_EQ(BornBoxMgr::Instance().GetRemainNum(), before);
    FingerAt(InputEvent::Press, BornBoxCtrl::Instance->LaunchBallPos() - Point{0, 1});
    EXPECT_FALSE(IsAiming());
    Finger(InputEvent::Move, 0);
    EXPECT_TRUE(IsAiming()) << "it may begin on the cup";
}

TEST_F(ShotTest, AimingDoesNotAllocate) {
    const LevelScene level("r r r r r r r r r r r\n # . # . # . # . # .");
    level.UntilReady();
    const auto sweep = [] {
        for (float degrees = -55; degrees < 55; degrees += 1.7f) Finger(InputEvent::Move, degrees);
    };
    Finger(InputEvent::Press, 0);
    size_t asked = 1;
    for (int i = 0; i < 20 && asked > 0; i++) {  // until the level's initial loading has finished
        const size_t before = Allocations();
        sweep();
        asked = Allocations() - before;
    }
    EXPECT_EQ(asked, 0u);
}

TEST_F(ShotTest, BalloonsOnTheWayBurst) {
    const LevelScene level(
        ". . . . . r . @ \n"
        " . . . . . . \n"
        ". . . . . @ \n"
        " . . . . @ @");
    level.UntilReady();
    Finger(InputEvent::Press, 1);
    Finger(InputEvent::Release, 1);
    level.Run(0.4);
    const OrderedSet<int> left = level.Board().OccupiedCells();
    EXPECT_EQ(std::vector<int>(left.begin(), left.end()), (std::vector<int>{5, 7, 16}));
}

TEST_F(ShotTest, BalloonsTouchedAtTheVeryEndOfTheFlightBurst) {
    const LevelScene level(
        "r . . . . # \n"
        " . . . . . # \n"
        ". . . . . # \n"
        " . . . . . # \n"
        ". . . . . # \n"
        " . . . . # # \n"
        ". . . . @ . @");
    level.UntilReady();
    // One step takes the ball so close to its cell that it snaps into it.
    const float way = Distance(BornBoxCtrl::Instance->LaunchBallPos(), CreateBall::Instance->GetSquareByIndex(68));
    const float speed = std::exchange(TimeDefine::Now.BallFlySpeed, (way - 0.08f) * 60);
    Finger(InputEvent::Press, 1);
    Finger(InputEvent::Release, 1);
    level.Run(0.4);
    TimeDefine::Now.BallFlySpeed = speed;
    EXPECT_TRUE(level.Board().IsHaveBallInIndex(68));
    for (const int balloon : {67, 69}) EXPECT_FALSE(level.Board().IsHaveBallInIndex(balloon)) << balloon;
}

TEST_F(ShotTest, BalloonsInFrontOfTheBallBurstWhereItStops) {
    const struct {
        const char *name, *rows;
        float degrees;
        int balloon;
    } cases[] = {
        {"beside its cell", ". . . . r @ # # # # #", -5, 5},
        {"beside the bar that throws it back", ". . . . . - @ # # # #", 0.27f, 6},
    };
    for (const auto& [name, rows, degrees, balloon] : cases) {
        SCOPED_TRACE(name);
        const LevelScene level(rows, "rrrrrr", {{'-', {59}}});
        level.UntilReady();
        level.Shoot(degrees);
        level.Run(0.4);
        EXPECT_FALSE(level.Board().IsHaveBallInIndex(balloon));
    }
}

TEST_F(ShotTest, TheAimFindsABallBehindManyBalloons) {
    std::string rows = ". . . . . r";
    for (int i = 0; i < 22; i++) rows += "\n .\n. . . . . @";
    const LevelScene level(rows);
    level.UntilReady();
    EXPECT_EQ(DrawLine::Instance->Trace(LevelScene::Toward(0.1f)).target, 16);
}

TEST_F(ShotTest, BallsWonAndLostInPlayShowInTheLauncher) {
    const struct {
        int id;  // the ball that the shot wipes
        const char *balls, *count;
        bool hasFirst, hasSecond;
    } cases[] = {{71, "rr", "6", true, true}, {51, "r", "3", true, true}, {55, "rrr", "1", true, false}};
    for (const auto& [id, balls, count, hasFirst, hasSecond] : cases) {
        SCOPED_TRACE(id);
        const LevelScene level(". . . . r r . . . . r\n . . . . . k", balls, {{'k', {id}}}, GameType::CleanAll);
        level.UntilReady();
        level.Shoot(LevelScene::AngleTo(15));
        level.UntilRoundEnds();
        level.Run(3);
        const Ref<Node> cup = BornBoxCtrl::Instance->node->Find("Middle");
        EXPECT_EQ(cup->Find("RemainNum")->Get<Text>()->fields.text, count);
        EXPECT_EQ(cup->Find("TreeRoot1/OneBall")->IsOn(), hasFirst);
        EXPECT_EQ(cup->Find("TreeRoot4/Tree3Root/TwoBall")->IsOn(), hasSecond);
    }
}

TEST_F(ShotTest, ATapSwapsTheBalls) {
    const LevelScene level("r b r b r b r b r b r", "rbrb");
    level.UntilReady();
    const Point cup = BornBoxCtrl::Instance->LaunchBallPos() - Point{0, 1};
    const auto first = [] { return BornBoxMgr::Instance().GetFirstBabyColor(); };
    const auto shown = [] {
        return BornBoxCtrl::Instance->node->Find("Middle/TreeRoot1/OneBall")->Get<Sprite>()->fields.picture.Key();
    };
    EXPECT_EQ(shown(), "board/ball-red");
    for (int tap = 0; tap < 3; tap++) {
        FingerAt(InputEvent::Press, cup);
        FingerAt(InputEvent::Release, cup);
    }
    EXPECT_FALSE(GameTypeMgr::Instance().StateIsPlayGame()) << "further swaps follow the first one";
    const Ref<Animator> clips = BornBoxCtrl::Instance->node->Find("Middle")->Get<Animator>();
    for (int frame = 0; frame < 60 && !GameTypeMgr::Instance().StateIsPlayGame(); frame++) {
        EXPECT_FLOAT_EQ(clips->speed, 2.4f) << "until the last swap is over";
        World::RunFrame(1 / 60.0);
    }
    EXPECT_TRUE(GameTypeMgr::Instance().StateIsPlayGame());
    EXPECT_EQ(first(), EColorType::Blue);
    EXPECT_EQ(shown(), "board/ball-blue");
}

TEST_F(ShotTest, ASwapWhileTheThirdBallArrivesLeavesItInItsSlot) {
    struct ThreeBalls : LevelHost {
        bool HasUseProp(PropID item) override { return item == PropID::ThreeBallBooster; }
    };
    SetHost(std::make_unique<ThreeBalls>());
    const LevelScene level("r b r b r b r b r b r", "rbrb");
    level.UntilReady();
    BornBoxCtrl& launcher = *BornBoxCtrl::Instance;
    const Ref<Node> third = launcher.node->Find("Middle/TreeRoot4/Tree5Root/ThreeBall");
    launcher.OnPlayBall2_3();
    level.Run(1);
    const Point rest = third->WorldPosition();

    launcher.OnPlayBall2_3();
    level.Run(0.1);
    ASSERT_GT(Distance(third->WorldPosition(), rest), 0.1f) << "it is on its way";
    for (const auto kind : {InputEvent::Press, InputEvent::Release})
        FingerAt(kind, launcher.LaunchBallPos() - Point{0, 1});
    level.Run(1);
    EXPECT_EQ(BornBoxMgr::Instance().GetFirstBabyColor(), EColorType::Blue);
    EXPECT_NEAR(Distance(third->WorldPosition(), rest), 0, 0.01f);
}

TEST_F(ShotTest, ItsStepsAreLoggedUnderTheGameLabel) {
    const LevelScene level("# # # # f r # # # # #\n . . . . @", "rrr", {{'f', {29}}}, GameType::CleanAll);
    level.UntilReady();
    LogHelp::OnlyAddLogSet(LogLabel::Game);
    level.Shoot(-0.5f);
    level.UntilRoundEnds();
    LogHelp::InitLogSet();
    for (const char* line : {"RemoveEmptyBallData: id=", "CrashBall begin!!", "CrashBall end!!",
                             "from ball: ", "CreatFairySkill ball: ", "PlayDestoryEffect: ", "BallOnEliminate!!! ",
                             "GetMaxBallIndex: maxInde"}) {
        EXPECT_TRUE(Logged(line)) << line;
    }
}

}  // namespace
