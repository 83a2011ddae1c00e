// What wipes send to other balls, from where it sets out until it strikes.
#include "support/level_scene.h"

namespace {

struct Sender {
    int ball;
    int waiting;  // nodes that are seen before they set out
    int struck;   // balls at least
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

}  // namespace
