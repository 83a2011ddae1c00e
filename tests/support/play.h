// Plays a small level, given as text, without a scene. One line per row, one character per cell; spaces are ignored:
//     Play play("r r b \n"
//               " # r  ", "rr");          // shoots red, then red again (a colour that is on the board is kept)
//     play.Shoot(11);
//     EXPECT_EQ(play.Text(), ". . b\n . #\n");
// r o b g plain balls, R O B G pets, . empty, # stone, @ balloon, X flower. `signs` maps other characters to a cell's
// ids.
#pragma once
#include <map>
#include <memory>
#include <string>

#include "foundation/tables/game_modes.h"
#include "level/headless_game.h"

void LoadBallRecords();  // loads the game's ball table, once

using LevelSigns = std::map<char, std::vector<int>>;
LevelConf ReadLevel(const std::string& rows, const std::string& balls = "rrrrrr", const LevelSigns& signs = {},
                    GameType mode = GameType::SavePet);

class Play {
public:
    using Signs = LevelSigns;
    explicit Play(const std::string& rows, const std::string& balls = "rrrrrr", const Signs& signs = {},
                  GameType mode = GameType::SavePet);
    explicit Play(LevelConf level);
    ~Play();

    HeadlessGame* operator->() { return _game.get(); }
    GameBase& Board() { return _game->Board(); }
    BallBase* At(int index) { return Board().GetBallBaseByIndex(index); }
    bool Shoot(int index) { return _game->Shoot({index}); }
    std::string Text();  // like BoardText, without row numbers and trailing empty cells

private:
    LevelConf _level;
    std::unique_ptr<HeadlessGame> _game;
};
