// Fairies, from their release to their hit.
#include <set>

#include "support/level_scene.h"

namespace {

struct Sender {
    int ball;
    int waiting;  // nodes visible before the launch
    int struck;   // minimum number of balls hit
};

TEST(Fairies, StrikeTheirTargetsAndLeaveNothingBehind) {
    const Sender senders[] = {
        {50, 4, 4},  // wishing bottle
        {63, 1, 6},  // gem ball: its neighbours
        {31, 1, 1},  // fairy ball
    };
    for (const Sender& sender : senders) {
        SCOPED_TRACE(sender.ball);
        const LevelScene level("r b g r b g r b g r b\n g r b g x r b g r b\nb r g b r g r b g r b", "rr",
                               {{'x', {sender.ball}}}, GameType::CleanAll);
        level.UntilReady();
        GameBase& board = level.Board();
        const int balls = board.GameBallNum();
        GameTypeMgr::Instance().AddStandbyState(StandbyState::PlayEffect);
        board.CalculateBallSkill(*board.GetBallBaseByIndex(15), SkillType::OneArea);
        board.AddTargetBall(15);
        board.StayOverToWipe();
        level.Run(0.02);
        const Ref<Node> effects = MainGame::Instance->SkillEffectTf();
        int waiting = 0;
        for (const Ref<Node>& node : effects->Children()) {
            waiting += node->Name().starts_with("FairyCtrl") || node->Name().starts_with("FX_Special_GemStarReady");
        }
        EXPECT_EQ(waiting, sender.waiting);
        level.UntilReady();
        EXPECT_LE(board.GameBallNum(), balls - 1 - sender.struck);
        level.Run(3);
        EXPECT_EQ(effects->ChildCount(), 0);
    }
}

TEST(Fairies, LoseATargetThatAnAircraftHasCarriedOff) {
    Play play("b . . . . *\n . . . . a", "rr", {{'*', {63}}, {'a', {3, 1035}}}, GameType::CleanAll);
    const BallBase* carried = play.At(15);
    ASSERT_TRUE(play.Shoot(6));
    EXPECT_FALSE(play.At(5));
    EXPECT_FALSE(carried->IsWiped());
    EXPECT_EQ(play.At(carried->Index()), carried) << play.Text();
}

TEST(Fairies, PreferTheKindsThatTheLevelLists) {
    using enum BubbleType;
    const struct {
        std::vector<BubbleType> listed;
        std::set<int> cells;  // allowed targets
    } cases[] = {
        {{IceShell}, {3}},        {{SafeCat}, {1}}, {{IceShell, SafeCat}, {1, 3}},
        {{Stone, IceShell}, {3}},  // a stone is a second choice, so it has no weight
        {{Stone}, {0, 1, 3, 4}},   // then any first choice will do
    };
    for (const auto& [listed, cells] : cases) {
        LevelConf level = ReadLevel("b G # i o", "r", {{'i', {3, 1001}}}, GameType::CleanAll);
        level.SpriteBallTypes = listed;
        Play play(level);
        const HeadlessGame::Moment start = play->Save();
        std::set<int> chosen;
        for (int seed = 0; seed < 40; seed++) {
            play->Load(start);
            SeedRandom(seed);
            const auto fairy = std::make_shared<FairySkill>(SkillType::FairySkill | SkillType::OneArea, nullptr);
            play.Board().AddFairyToList(fairy, 0);
            play.Board().SmallRoundEnd();
            ASSERT_TRUE(fairy->TrigBall());
            chosen.insert(fairy->TrigBall()->Index());
        }
        EXPECT_EQ(chosen, cells);
    }
}

TEST(Fairies, OfASkillIgnoreTheListAndTakeOneBallEach) {
    LevelConf level = ReadLevel("b # G", "r", {}, GameType::CleanAll);
    level.SpriteBallTypes = {BubbleType::SafeCat};
    Play play(level);
    std::vector<std::shared_ptr<FairySkill>> fairies;
    for (int i = 0; i < 4; i++) {
        play.Board().AddFairyToList(fairies.emplace_back(std::make_shared<FairySkill>(SkillType::OneArea, nullptr)), 0);
    }
    EXPECT_TRUE(play.Board().SmallRoundEnd());
    EXPECT_EQ(play.Board().GameBallNum(), 0);
    EXPECT_TRUE(fairies.back()->NoneTarget());
}

}  // namespace
