#include "shooting/born_box_mgr.h"

#include <gtest/gtest.h>

#include "board/board_hosts.h"
#include "support/play.h"

namespace {

// Level host stub with configurable boosters and treasure room.
struct Chosen : LevelHost {
    std::vector<PropID> boosters;
    bool treasure = false;
    bool HasUseProp(PropID id) override { return std::find(boosters.begin(), boosters.end(), id) != boosters.end(); }
    bool IsInTreasureRoom() override { return treasure; }
};

class Launcher : public testing::Test {
protected:
    void SetUp() override {
        auto chosen = std::make_unique<Chosen>();
        _chosen = chosen.get();
        SetHost(std::move(chosen));
    }
    void TearDown() override { SetHost(nullptr); }
    static BornBoxMgr& Balls() { return BornBoxMgr::Instance(); }
    static std::string Colors() {
        std::string colors;
        for (int i = 0; i < Balls().BabyNum(); i++) colors += "?robg"[int(Balls().GetBabyColor(i))];
        return colors;
    }
    Chosen* _chosen = nullptr;
};

TEST_F(Launcher, ItsSizeAndSupplyFollowWhatWasChosen) {
    struct Case {
        std::vector<PropID> boosters;
        bool treasure;
        int size, left;
    };
    const Case cases[] = {{{}, false, 2, 11},
                          {{PropID::ThreeBallBooster}, false, 3, 11},
                          {{PropID::InfiniteThreeBall}, false, 3, 11},
                          {{PropID::FiveMovesBooster}, false, 2, 16},
                          {{PropID::FiveMovesBooster, PropID::ThreeMovesBooster}, false, 2, 19},
                          {{PropID::InfiniteFiveMoves}, false, 2, 16},
                          {{}, true, 2, 9}};
    for (const Case& c : cases) {
        _chosen->boosters = c.boosters;
        _chosen->treasure = c.treasure;
        Play play("r o b", "rrrrrrrrrrr");
        Balls().AddBallQueueSize();
        EXPECT_EQ(Balls().BabyNum(), c.size);
        EXPECT_EQ(Balls().GetRemainNum(), c.left);
    }
}

TEST_F(Launcher, SwapsAndHandsOn) {
    _chosen->boosters = {PropID::ThreeBallBooster};
    Play play("r o b", "robr");
    EXPECT_EQ(Colors(), "rob");
    EXPECT_TRUE(Balls().SwitchBabyBall());
    EXPECT_EQ(Colors(), "obr");
    Balls().BallFly();
    EXPECT_EQ(Balls().GetRemainNum(), 3);
    EXPECT_TRUE(Balls().NewOneBabyBall());
    EXPECT_FALSE(Balls().NewOneBabyBall());
    EXPECT_EQ(Balls().DequeueBaby()->ColorType(), EColorType::Orange);  // the one in flight comes first
    EXPECT_EQ(Balls().DequeueBaby()->ColorType(), EColorType::Blue);
    EXPECT_EQ(Balls().AddBalls(3), 5);
    EXPECT_EQ(Balls().BabyNum(), 3);
    EXPECT_EQ(Balls().SubBalls(9), 0);
    EXPECT_FALSE(Balls().HasBall());
    EXPECT_FALSE(Balls().SwitchBabyBall());
}

TEST_F(Launcher, ShowsOnlyColoursThatAreThere) {
    // Blue is on the board but out of sight, green nowhere.
    std::string rows = "b\n";
    for (int row = 1; row < 12; row++) rows += row % 2 ? " r\n" : "r\n";
    Play play(rows, "bgrrbr", {}, GameType::CleanAll);
    EXPECT_EQ(Colors(), "rr");
    EXPECT_TRUE(play.Shoot(-1));
    EXPECT_TRUE(play.Shoot(-1));
    EXPECT_TRUE(play.Shoot(-1));
    EXPECT_EQ(Colors(), "rr");  // the queued blue came up as blue, and changed when the round was over
}

TEST_F(Launcher, ALostRescueGetsABallForAPet) {
    Play play("r o b O", "r");
    EXPECT_TRUE(play.Shoot(-1));
    EXPECT_TRUE(play->IsOver());
    Balls().InitAddBalls(3);
    Balls().InitBabyBalls();
    EXPECT_EQ(Balls().GetRemainNum(), 3);
    EXPECT_EQ(Balls().GetFirstBabyColor(), EColorType::Orange);
}

}  // namespace
