// What each mode makes of a shot.
#include <gtest/gtest.h>

#include "board/grid/convert_coord.h"
#include "core/vl_language.h"
#include "engine/assets/assets.h"
#include "engine/graphics/picture.h"
#include "level/modes/chase_boss_game_mold.h"
#include "level/modes/rotate_map_game_mold.h"
#include "level/modes/upwards_game_mold.h"
#include "support/play.h"

namespace {

std::string Rows(int count, const std::string& even, const std::string& odd) {
    std::string text;
    for (int row = 0; row < count; row++) text += (row % 2 ? odd : even) + '\n';
    return text;
}

TEST(Modes, HaveRulesAndAllThatTheirRowsName) {
    for (const ModeInfo& mode : GameModes) {
        SCOPED_TRACE(mode.name);
        LevelConf level;
        level.gameMold = mode.type;
        EXPECT_TRUE(GameMolds::Make(level)) << "it has no class in level/modes";
        const std::string title = mode.goalText;
        for (const std::string& key : {title, title + "_target"}) {
            EXPECT_NE(VLLocalizedString::Localized(key, "BubbleText/BubbleText.xml"), key);
        }
        EXPECT_TRUE(Picture::Exists("Common/" + std::string(mode.goalPicture)));
        EXPECT_TRUE(Picture::Exists("Game/" + std::string(mode.hudPicture)));
        std::vector<std::string> templates(mode.preloads.begin(), mode.preloads.end());
        if (*mode.view) templates.push_back(mode.view);
        for (const std::string& key : templates) EXPECT_TRUE(Assets::Exists(key)) << key;
    }
}

TEST(SavePet, IsWonWhenEveryPetWasWipedOrFell) {
    Play play("R r\n . O", "rrr");
    EXPECT_EQ(play.Board().GetMaxProgress(), 2);
    EXPECT_TRUE(play.Shoot(-1));
    EXPECT_FALSE(play->IsOver());
    EXPECT_TRUE(play.Shoot(11));
    EXPECT_EQ(play.Board().GetCurProgress(), 2);
    EXPECT_TRUE(play->IsWon());
}

TEST(Upwards, TheAnimalClimbsThroughGapsAndTheBoardFollows) {
    // A wall of eleven rows with one red way through.
    Play play(Rows(11, "# # # # r r # # # # #", "# # # # r # # # # #"), "rrr", {}, GameType::Upwards);
    auto& board = static_cast<UpwardsGameMold&>(play.Board());
    EXPECT_EQ(ConvertCoord::Row(board.MovePos()), 11);
    EXPECT_TRUE(play.Shoot(ConvertCoord::GetOffsetCoord(4, 11)));
    EXPECT_TRUE(play->IsWon());
    EXPECT_EQ(board.GetCurProgress(), 11);
    EXPECT_LE(ConvertCoord::Row(board.GetMaxDicIndex()), 5);  // what lay below has fallen
}

TEST(Upwards, AnOpenWayIsClimbedBeforeTheFirstShot) {
    // Ten rows, with a gap from the fourth one down
    Play play(Rows(3, "r r r r r r r r r r r", "r r r r r r r r r r") +
                  Rows(7, " . . b b b b b b b b", ". . b b b b b b b b b"),
              "rrr", {}, GameType::Upwards);
    auto& board = static_cast<UpwardsGameMold&>(play.Board());
    EXPECT_EQ(ConvertCoord::Row(board.MovePos()), 3);
    EXPECT_EQ(ConvertCoord::Row(board.GetMaxDicIndex()), 5) << "what lies further below is gone";
    EXPECT_EQ(board.GameBallNum(), 32 + 8 + 9 + 8);
}

TEST(Upwards, AnEnclosedAnimalWaits) {
    Play play("# # # # # # # # # # #\n # # # # # # # # # #", "rrr", {}, GameType::Upwards);
    const int start = static_cast<UpwardsGameMold&>(play.Board()).MovePos();
    EXPECT_TRUE(play.Shoot(ConvertCoord::GetOffsetCoord(0, 2)));
    EXPECT_EQ(static_cast<UpwardsGameMold&>(play.Board()).MovePos(), start);
    EXPECT_TRUE(play.Shoot(start));
    EXPECT_NE(static_cast<UpwardsGameMold&>(play.Board()).MovePos(), start);  // its cell was taken
}

TEST(Upwards, TheSearchInDepthStopsAtWalls) {
    Play play("# . # # # # # # # # #\n # # # # . # # # # #\n# # # # . # # # # # #", "rrr", {}, GameType::Upwards);
    UpwardsGameMold::Reached reached;
    static_cast<UpwardsGameMold&>(play.Board()).IsEmptyBall(reached, ConvertCoord::GetOffsetCoord(4, 3));
    EXPECT_TRUE(reached.contains(15));
    EXPECT_FALSE(reached.contains(1));
}

TEST(ChaseBoss, AHitCostsOnePointAndMakesItJump) {
    Play play(Rows(30, "r b r b r b r b r b r", "b r b r b r b r b r"), "rrrrrrrr", {}, GameType::ChaseBoss);
    auto& board = static_cast<ChaseBossGameMold&>(play.Board());
    EXPECT_EQ(board.GetMaxProgress(), 5);
    const int before = board.BossPos();
    board.CalculateBallSkill(*board.GetBallBaseByIndex(before), SkillType::ThreeCircle);
    EXPECT_TRUE(play.Shoot(-1));
    EXPECT_EQ(board.GetCurBossHp(), 4);
    const int rows = ConvertCoord::Row(before) - ConvertCoord::Row(board.BossPos());
    EXPECT_GE(rows, 4);
    EXPECT_LE(rows, 7);
    for (int index : ConvertCoord::Neighbors(board.BossPos()))
        EXPECT_TRUE(index < 0 || board.GetBallBaseByIndex(index));
}

TEST(ChaseBoss, ItFleesAsFarAsTheSecondRow) {
    // Between the two top rows and the boss there are only stones at the wall, where it doesn't fit.
    Play play("r b r b\n b r b\n" + Rows(6, "#", " #") + "# b", "rrr", {}, GameType::ChaseBoss);
    auto& board = static_cast<ChaseBossGameMold&>(play.Board());
    ASSERT_EQ(ConvertCoord::Row(board.BossPos()), 8);
    board.CalculateBallSkill(*board.GetBallBaseByIndex(board.BossPos()), SkillType::OneArea);
    EXPECT_TRUE(play.Shoot(-1));
    EXPECT_EQ(board.GetCurBossHp(), 4);
    EXPECT_EQ(ConvertCoord::Row(board.BossPos()), 1);
}

TEST(ChaseBoss, LeftAloneItThrowsThings) {
    Play play(Rows(30, "r b r b r b r b r b r", "b r b r b r b r b r"), "rrrrrrrr", {}, GameType::ChaseBoss);
    auto& board = static_cast<ChaseBossGameMold&>(play.Board());
    for (int shot = 0; shot < 3; shot++) EXPECT_TRUE(play.Shoot(-1));
    EXPECT_EQ(board.ReplaceList().size(), 3u);
    for (const auto& [index, id] : board.ReplaceList()) EXPECT_EQ(board.GetBallBaseByIndex(index)->ConfigId(), id);
    EXPECT_EQ(board.GetCurBossHp(), 5);
}

LevelConf TwoFlowers() {
    LevelConf level;
    level.gameMold = GameType::RotateMap;
    level.BallList = {1, 1, 1, 1, 1, 1};
    level.TotolColors = {EColorType::Red, EColorType::Blue};
    for (int row : {6, 20}) {  // the file lays them out with eleven columns
        const int middle = row / 2 * 21 + 5;
        level.ChessList.push_back({middle - 1, {1}});
        level.ChessList.push_back({middle, {28}});
        level.ChessList.push_back({middle + 1, {1}});
    }
    return level;
}

TEST(RotateMap, AFlowerWithoutPetalsMakesWayForTheNext) {
    Play play(TwoFlowers());
    auto& board = static_cast<RotateMapGameMold&>(play.Board());
    const int first = board.GetRotateBallIndex();
    EXPECT_EQ(board.GetMaxProgress(), 2);
    EXPECT_EQ(board.GetPetalState(0) + board.GetPetalState(3), 2);
    board.TurnTo(-30);
    EXPECT_EQ(GetRotateMapAngle(board), 330);
    EXPECT_TRUE(play.Shoot(ConvertCoord::Neighbors(first)[5]));
    EXPECT_TRUE(play.Shoot(ConvertCoord::Neighbors(first)[4]));
    EXPECT_EQ(board.GetCurProgress(), 1);
    EXPECT_NE(board.GetRotateBallIndex(), first);
    EXPECT_EQ(GetRotateMapAngle(board), 0);
    EXPECT_EQ(board.GameBallNum(), 3);
    for (int direction : {5, 4}) {
        EXPECT_TRUE(play.Shoot(ConvertCoord::Neighbors(board.GetRotateBallIndex())[size_t(direction)]));
    }
    EXPECT_TRUE(play->IsWon());
}

TEST(RotateMap, OneBallAtTheBorderGoesEachRound) {
    Play play(TwoFlowers());
    GameBase& board = play.Board();
    EXPECT_TRUE(play.Shoot(3));
    EXPECT_EQ(board.GetBallBaseByIndex(3), nullptr);
    EXPECT_TRUE(play.Shoot(ConvertCoord::GetOffsetCoord(5, 4)));
    EXPECT_FALSE(board.GetBallBaseByIndex(ConvertCoord::GetOffsetCoord(5, 4)));  // nothing held it
}

TEST(RotateMap, AClockThatBurstsAtTheWallPaysAtOnceUnlessTheLevelIsLost) {
    LevelConf level = TwoFlowers();
    level.ChessList.insert(level.ChessList.begin(), {21, {71}});
    for (const GameState state : {GameState::Playing, GameState::GameFail}) {
        Play play(level);
        GameTypeMgr::Instance().SetGameState(state);
        const int before = BornBoxMgr::Instance().GetRemainNum();
        static_cast<RotateMapGameMold&>(play.Board()).TurnTo(30);
        EXPECT_EQ(BornBoxMgr::Instance().GetRemainNum(), before + (state == GameState::Playing ? 5 : 0));
    }
}

}  // namespace
