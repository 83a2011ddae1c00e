// The tutorial's cells, finger and spotlight are fixed, so the boards must fit them.
#include <gtest/gtest.h>

#include "board/grid/convert_coord.h"
#include "foundation/tables/level_conf_mgr.h"
#include "level/modes/chase_boss_game_mold.h"
#include "support/play.h"
#include "tutorial/guide_define.h"

namespace {

void ExpectBoardFor(const GuideItemDefine& step, const LevelConf& level) {
    Play play(level);
    const GameBase& board = play.Board();
    if (step.GuideAim == GuideAimType::BallArrive) {
        std::vector<int> cells = step.TargetIndexs;
        for (const BubbleConf& cell : level.ChessList) {
            if (board.IsGuideIndex(cell.Index)) cells.push_back(cell.Index);
        }
        const auto canHoldShot = [&](int cell) {
            return board.IsFree(cell) && (board.GetBallBaseByIndex(cell) || board.IsBallAdjacent(cell));
        };
        EXPECT_TRUE(std::ranges::any_of(cells, canHoldShot))
            << "no shot can land in one of its target cells, and it refuses all others";
    }
    if (level.gameMold == GameType::RotateMap) return;
    if (step.View && !step.View->LightPos.empty()) {
        EXPECT_EQ(step.View->LastRow, ConvertCoord::Row(board.GetMaxDicIndex()))
            << "is the last row for which its finger and spotlight were placed: place them anew";
    }
    if (level.gameMold == GameType::ChaseBoss) {
        EXPECT_TRUE(board.GetBallBaseByIndex(ChaseBossGameMold::GuideCell)) << "nothing for the boss to stand on";
    }
}

TEST(Tutorial, EveryGuidedLevelHasABoardForItsSteps) {
    constexpr int ColourSkills = 15;
    std::string unreadable;
    for (int number = 1; number <= LevelConfMgr::GetMaxLevel(); number++) {
        for (const int id : GuideDefine::GuideLevels(number)) {
            SCOPED_TRACE(fmt::format("level {}, step {} of src/tutorial/guide_define.cpp", number, id));
            EXPECT_FALSE(LevelConfMgr::LoadAABFile(number, true, &unreadable)) << "its variant has another board";
            const GuideItemDefine* step = GuideDefine::GuideItems(id);
            const auto level = LevelConfMgr::LoadFile(number);
            ASSERT_TRUE(step && level);
            EXPECT_TRUE(level->IsHaveSkill(SkillType(int(step->GuideSkill) & ColourSkills)));
            ExpectBoardFor(*step, *level);
        }
    }
}

}  // namespace
