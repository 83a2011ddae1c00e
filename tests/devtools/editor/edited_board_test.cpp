// Painting, inserting lines, linking and undo on the editor's board model, without a scene.
#include "devtools/editor/edited_board.h"

#include <gtest/gtest.h>

#include "board/pieces/ball_config.h"
#include "core/singleton.h"
#include "engine/data/records.h"
#include "foundation/tables/game_modes.h"
#include "support/baked_assets.h"

namespace {

using Ids = std::vector<int>;

class EditedBoards : public testing::Test {
protected:
    EditedBoards() { BallConfMgr::Instance().Init(); }
    ~EditedBoards() override { FreeSingletons(); }
    static std::string Written(const EditedBoard& board, LevelConf level = {}) {
        board.WriteTo(level);
        return PrintJson(WriteRecord(level.ChessList));
    }

private:
    BakedAssets _baked;
};

TEST_F(EditedBoards, CellsHoldOneOfEachLayer) {
    EditedCell cell;
    EXPECT_FALSE(cell.AddBubbleElement(1001, true));  // ice needs a ball
    EXPECT_FALSE(cell.AddBubbleElement(4711, true));
    for (const int id : {1, 1035, 1001, 1005, 1006, 2}) EXPECT_TRUE(cell.AddBubbleElement(id, true));
    EXPECT_EQ(cell.Ids, (Ids{2, 1001, 1006, 1035}));
    cell.RemoveElement(1006);
    cell.RemoveOuter();
    EXPECT_EQ(cell.Ids, (Ids{2, 1001}));
    cell.RemoveAllElement();
    EXPECT_EQ(cell.Ids, Ids{2});
    cell.RemoveOuter();
    EXPECT_TRUE(cell.Ids.empty());

    EXPECT_TRUE(cell.AddBubbleElement(1001, false));
    EXPECT_EQ(cell.Ids, (Ids{0, 1001}));
    cell.RemoveOuter();
    EXPECT_TRUE(cell.Ids.empty());
}

TEST_F(EditedBoards, LevelsRoundTrip) {
    LevelConf level;
    level.ChessList = {{0, {1}},  {10, {2, 1001}},     {11, {3}},          {20, {4}},
                       {21, {1}}, {230, {GiftBallId}}, {231, {GiftBallId}}};
    level.GiftBallPools = {{0, {22}, {231}}, {1, {23}, {230}}};
    const EditedBoard board(level);
    EXPECT_EQ(board.Lines().size(), 23u);
    EXPECT_EQ(board.Lines()[21].back().GiftPoolId, 1);
    LevelConf written;
    written.GiftBallPools = {{0, {22}, {}}, {1, {23}, {5}}};
    board.WriteTo(written);
    EXPECT_EQ(PrintJson(WriteRecord(written.ChessList)), PrintJson(WriteRecord(level.ChessList)));
    EXPECT_EQ(PrintJson(WriteRecord(written.GiftBallPools)), PrintJson(WriteRecord(level.GiftBallPools)));
    EXPECT_EQ(EditedBoard().Lines().size(), 10u);
}

TEST_F(EditedBoards, LinesAreInsertedAndRemovedInPairs) {
    LevelConf level;
    level.ChessList = {{31, {1}}, {32, {2, 1038}}, {53, {3, 1038}}, {54, {3, 1038}}};
    level.ButtonLinkConf = {{1, {32, 54}}, {2, {53}}};
    EditedBoard board(level);
    board.AddPair(3);
    EXPECT_EQ(Written(board), R"([{"Index":31,"Ids":[1]},{"Index":53,"Ids":[2,1038]},{"Index":74,"Ids":[3,1038]},)"
                              R"({"Index":75,"Ids":[3,1038]}])");
    EXPECT_EQ(board.links.GetLinkNextIndex(53), 75);
    board.SubPair(3);
    EXPECT_EQ(board.links.GetLinkNextIndex(32), 54);
    board.SubPair(3);
    EXPECT_EQ(Written(board), R"([{"Index":31,"Ids":[1]},{"Index":32,"Ids":[3,1038]},{"Index":33,"Ids":[3,1038]}])");
    EXPECT_EQ(PrintJson(WriteRecord(board.links.chains)), R"([{"LinkId":1,"Indexs":[33]},{"LinkId":2,"Indexs":[32]}])");
    board.AddPair(9);
    board.SubPair(11);  // only the last line is removed
    EXPECT_EQ(board.Lines().size(), 11u);
    for (size_t line = 0; line < board.Lines().size(); line++) EXPECT_EQ(board.Lines()[line].size(), 11 - line % 2);
}

TEST_F(EditedBoards, ColorsAreThoseOfTheBalls) {
    LevelConf level;
    level.gameMold = GameType::RotateMap;
    level.ChessList = {{5, {FlowerId}},   {8, {3}},    {9, {38}},  {72, {3}}, {73, {4}},
                       {100, {FlowerId}}, {167, {11}}, {168, {1}}, {169, {2}}};
    EditedBoard(level).WriteTo(level);
    using enum EColorType;
    EXPECT_EQ(level.TotolColors, (std::vector{Blue, Red, Orange, Green}));
    ASSERT_EQ(level.RotateColor.size(), 2u);
    EXPECT_EQ(level.RotateColor[0].ColorTypes, (std::vector{Blue, Red, Orange}));
    EXPECT_EQ(level.RotateColor[1].ColorTypes, std::vector{Green});

    EditedBoard flowers;
    flowers.InitFlowers();
    EXPECT_EQ(flowers.Lines().size(), 42u);
    EXPECT_EQ(Written(flowers), R"([{"Index":68,"Ids":[28]},{"Index":215,"Ids":[28]},{"Index":362,"Ids":[28]}])");
}

TEST_F(EditedBoards, LinksAreDrawnButtonByButton) {
    EditedBoard board;
    ButtonLinks& links = board.links;
    const auto draw = [&](const Ids& cells) {
        for (const int cell : cells) links.AddButtonLink(cell);
        links.ClearCurList();
    };
    draw({25, 36, 36, 47});
    draw({3, 4});
    draw({1});
    draw({3, 36, 5});  // continues the second chain; 36 stays in the first
    EXPECT_EQ(links.GetLinkNextIndex(25), 36);
    EXPECT_EQ(links.GetLinkNextIndex(36), 47);
    EXPECT_EQ(links.GetLinkNextIndex(47), -1);
    EXPECT_EQ(links.GetLinkNextIndex(4), 5);
    EXPECT_FALSE(links.RemoveIndexInLinkDic(2));
    for (const int cell : {3, 4, 5}) EXPECT_TRUE(links.RemoveIndexInLinkDic(cell));
    draw({7});
    EXPECT_EQ(PrintJson(WriteRecord(links.chains)),
              R"([{"LinkId":1,"Indexs":[25,36,47]},{"LinkId":3,"Indexs":[1]},{"LinkId":2,"Indexs":[7]}])");

    board.At(2, 4).Ids = {1, 1038};  // only cell 25 holds a button
    LevelConf level;
    board.WriteTo(level);
    EXPECT_EQ(PrintJson(WriteRecord(level.ButtonLinkConf)), R"([{"LinkId":1,"Indexs":[25]}])");
}

TEST_F(EditedBoards, FourStepsCanBeUndone) {
    EditedBoard board;
    BoardHistory history;
    history.SaveLastChess(board);  // empty, so not recorded
    board.At(0, 0).Ids = {1};
    history.SaveLastChess(board);
    EXPECT_FALSE(history.Undo(board));
    board.PushLine(4, false);
    for (const int id : {1, 2, 3, 4, 1, 2}) {
        board.At(0, 0).Ids = {id};
        history.SaveLastChess(board);
    }
    for (const int id : {1, 4, 3, 2}) {
        EXPECT_TRUE(history.Undo(board));
        EXPECT_EQ(board.At(0, 0).Ids, Ids{id});
    }
    EXPECT_EQ(board.Lines().size(), 10u);
    EXPECT_FALSE(history.Undo(board));
}

TEST_F(EditedBoards, GiftsFollowTheirPools) {
    EditedBoard board;
    for (int column = 0; column < 3; column++) board.At(0, column) = {{GiftBallId}, column};
    board.ForgetPool(1);
    LevelConf level;
    level.GiftBallPools.resize(2);
    board.WriteTo(level);
    EXPECT_EQ(level.GiftBallPools[0].BallIds, (Ids{0, 1}));
    EXPECT_EQ(level.GiftBallPools[1].BallIds, Ids{2});
}

}  // namespace
