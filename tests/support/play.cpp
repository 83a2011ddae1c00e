/*
 * Turns text rows into a level, runs it without a scene and turns the board back into text for
 * comparison. The ball table is loaded before the game is made, and a fixed random seed makes runs
 * repeatable.
 */
#include "support/play.h"

#include <sstream>

#include "board/board_text.h"
#include "board/grid/convert_coord.h"
#include "engine/base/random.h"
#include "engine/io/files.h"
#include "support/programs.h"

namespace {

const LevelSigns Known = {{'r', {1}}, {'o', {2}}, {'b', {3}},  {'g', {4}},  {'R', {6}}, {'O', {7}},
                          {'B', {8}}, {'G', {9}}, {'#', {11}}, {'@', {10}}, {'X', {28}}};

}  // namespace

LevelConf ReadLevel(const std::string& rows, const std::string& balls, const LevelSigns& signs, GameType mode) {
    LevelConf level;
    level.gameMold = mode;
    level.TotolColors = {EColorType::Red, EColorType::Orange, EColorType::Blue, EColorType::Green};
    level.BallList.clear();
    // Balls are looked up in `Known` only, not in `signs`; an unknown character throws.
    for (char ball : balls) level.BallList.push_back(Known.at(ball)[0]);
    // Set before the loop, whose cell indices depend on the number of columns.
    ConvertCoord::SetColumns(11);
    std::istringstream lines(rows);
    std::string line;
    for (int row = 0; std::getline(lines, line); row++) {
        int col = 0;
        for (char sign : line) {
            if (sign == ' ') continue;
            // An empty cell still takes up a column, so col advances before the dot is skipped. In
            // ". r" the ball is in column 1.
            const int index = ConvertCoord::GetOffsetCoord(col++, row);
            if (sign == '.') continue;
            // A sign from the test wins over the known one.
            level.ChessList.push_back({index, signs.count(sign) ? signs.at(sign) : Known.at(sign)});
        }
    }
    return level;
}

void LoadBallRecords() {
    if (BallConfMgr::Instance().IsInited()) return;
    BallConfMgr::Instance().Init(ParseJson(ReadFile(BuildFolder() / "assets/BallConfig.json").value_or("")));
}

Play::Play(const std::string& rows, const std::string& balls, const Signs& signs, GameType mode)
    : Play(ReadLevel(rows, balls, signs, mode)) {}

Play::Play(LevelConf level) : _level(std::move(level)) {
    LoadBallRecords();
    SeedRandom(1);
    _game = std::make_unique<HeadlessGame>(_level);
}

Play::~Play() {
    _game.reset();
    FreeSingletons();  // the board refers to the level
}

std::string Play::Text() {
    std::istringstream lines(BoardText(Board()));
    std::string text, line;
    while (std::getline(lines, line)) {
        // Cuts off the row number.
        line = line.substr(4);
        // "r . ." becomes "r". In a row without balls nothing is found, and npos + 1 wraps to 0,
        // which erases the whole line.
        line.erase(line.find_last_not_of(" .") + 1);
        text += line + '\n';
    }
    return text;
}
