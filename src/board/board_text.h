// Text dump of the board, for debugging and tests.
#pragma once
#include <string>

class GameBase;

// One line per row. Plain balls are r o b g, pets R O B G; the other symbols are listed in the .cpp. A cell's second
// character is the ball's element or the kind of coloured ball.
std::string BoardText(const GameBase& board);
