// Building a board, and a shot with its wipes and drops, on boards full to the last cell.
#include <benchmark/benchmark.h>

#include "board/grid/convert_coord.h"
#include "engine/io/files.h"
#include "foundation/tables/game_modes.h"
#include "level/headless_game.h"
#include "shooting/born_box_mgr.h"
#include "wiring.h"

namespace {

// Red in pairs of rows, so that a shot from below takes a whole band and the balls beneath it.
LevelConf FullLevel(int rows) {
    // The bottom row is all ball 1, the same ball that DecideShot fires, so the shot finds its
    // match. The rows above it run through four ids: cells 0 to 3 get 1, 4, 3 and 2.
    LevelConf level;
    level.gameMold = GameType::CleanAll;
    level.BallList.assign(10, 1);
    // Must come before the loop, since both the last index and the row of an index depend on the
    // column count.
    ConvertCoord::SetColumns(11);
    for (int index = 0; index <= ConvertCoord::GetColMaxOffset(rows - 1); index++) {
        const int row = ConvertCoord::Row(index);
        level.ChessList.push_back({index, {row == rows - 1 ? 1 : 1 + (index * 7 + row) % 4}});
    }
    return level;
}

void LoadRecords() {
    // The records outlive a single benchmark run, so they are loaded just once.
    if (!BallConfMgr::Instance().IsInited()) {
        InstallGame();
        BallConfMgr::Instance().Init(ParseJson(ReadAsset("BallConfig.json").value_or("")));
    }
}

void BuildBoard(benchmark::State& state) {
    LoadRecords();
    const LevelConf level = FullLevel(int(state.range(0)));
    for (auto _ : state) {
        // Setting the game type makes a fresh board for each pass and is part of the measured
        // time.
        GameBase& board = GameTypeMgr::Instance().SetGameType(level);
        board.InitAllBallData();
        benchmark::DoNotOptimize(board.GameBallNum());
    }
}
BENCHMARK(BuildBoard)->Arg(10)->Arg(50)->Unit(benchmark::kMicrosecond);

void DecideShot(benchmark::State& state) {
    LoadRecords();
    const int rows = int(state.range(0));
    const LevelConf level = FullLevel(rows);
    GameTypeMgr::Instance().SetGameType(level).InitAllBallData();
    BornBoxMgr::Instance().Init();
    const auto start = GameTypeMgr::Instance().GameModel().Copy();
    // The first row below the full ones. With 10 rows, cells 0 to 104 are taken and the target is
    // 105 + 5 = 110.
    const int target = ConvertCoord::GetOffsetCoord(5, rows);
    for (auto _ : state) {
        state.PauseTiming();
        // A shot changes the board, so each pass plays on a copy of the untouched start. Copying
        // is kept out of the measured time.
        GameTypeMgr::Instance().SwapGameModel(start->Copy());
        GameBase& board = GameTypeMgr::Instance().GameModel();
        // The ball has to be made by the copy that was just put in place, because that board takes
        // it in below.
        BallBase& ball = board.CreateNewBallData(1);
        state.ResumeTiming();
        board.AddBallDicByFlyBall(target, &ball);
        board.BallFlyTouch();
        board.CalculateDropOutBall();
        benchmark::DoNotOptimize(board.GameBallNum());
    }
}
BENCHMARK(DecideShot)->Arg(10)->Arg(50)->Unit(benchmark::kMicrosecond);

}  // namespace
