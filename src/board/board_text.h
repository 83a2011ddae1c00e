// The board as text, for people and for tests.
#pragma once
#include <string>

class GameBase;

// One line a row. Plain balls are r o b g, pets R O B G; other signs stand in the table in the .cpp. A second sign says
// what is on the ball, or what kind of coloured ball it is.
std::string BoardText(const GameBase& board);
