// How a won level ends.
#include "core/event_bus.h"
#include "engine/platform/input.h"
#include "engine/text/text.h"
#include "foundation/cache.h"
#include "foundation/saves/runtime_data.h"
#include "foundation/saves/user_module.h"
#include "level/run/game_data_mgr.h"
#include "support/level_scene.h"
#include "ui/popups/ui_mgr.h"

namespace {

class VictoryTest : public testing::Test {
protected:
    VictoryTest() : level("r r r r r", "rrrrr") {
        level.UntilReady();
        GameDataMgr::Instance().RewardGoldNum = Base() + 7;
        GameTypeMgr::Instance().SetGameState(GameState::GameVictory);
        EnumEvent::Dispatch(EventDefine::GameVictory);
    }
    ~VictoryTest() override { ResetInput(); }
    static int Base() { return GameDataMgr::Instance().CalcWinBaseGold(); }
    static int Gold() {
        return std::stoi(MainGame::Instance->GamePanel()->Find("GoalUI/Title/TopGold/Number")->Get<Text>()->Words());
    }
    static bool IsSettled() { return UIMgr::Instance->HasPopView(); }
    const LevelScene level;
};

TEST_F(VictoryTest, EachBallThatWasLeftBecomesACoin) {
    const Ref<Node> goal = MainGame::Instance->GamePanel()->Find("GoalUI/Goal");
    level.Run(0.3);
    EXPECT_TRUE(goal->IsActive()) << "the player can't read the full goal";
    level.Run(0.7);
    EXPECT_FALSE(goal->IsActive());
    EXPECT_EQ(Gold(), Base());
    int before = Base();
    for (int i = 0; i < 100 && !IsSettled(); i++) {
        level.Run(0.1);
        EXPECT_GE(Gold(), before);
        before = Gold();
    }
    EXPECT_TRUE(IsSettled());
    EXPECT_EQ(Gold(), Base() + 7);
    EXPECT_EQ(MainGame::Instance->DropBallTf()->ChildCount(), 0) << "the board has fallen";
}

TEST_F(VictoryTest, APlayTestPaysNothingAndBringsNoAdNearer) {
    User().Level = 45;
    Cache.IsPlayTest = true;
    GameDataMgr::Instance().RewardGoldNum = 0;
    const int weight = Runtime().InterstitialWeight();
    for (int i = 0; i < 100 && !IsSettled(); i++) level.Run(0.1);
    EXPECT_TRUE(IsSettled());
    EXPECT_EQ(Gold(), 0);
    EXPECT_EQ(Runtime().InterstitialWeight(), weight);
    Cache.IsPlayTest = false;
}

TEST_F(VictoryTest, ATouchEndsItOnceItHasBeenSeen) {
    const auto touch = [&](int pointer = 0) {
        for (const auto kind : {InputEvent::Press, InputEvent::Release}) {
            SendInput({kind, pointer, {540, 600}, {}});
            level.Run(0.02);
        }
    };
    level.Run(1);
    touch();
    EXPECT_FALSE(IsSettled());
    level.Run(1);
    touch(RightButton);
    EXPECT_FALSE(IsSettled());
    touch();
    EXPECT_TRUE(IsSettled());
    EXPECT_EQ(Gold(), Base() + 7);
    level.Run(5);
    EXPECT_EQ(UIMgr::ViewCount(), 1);
}

}  // namespace
