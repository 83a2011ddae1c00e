// What saved data and levels ask of rooms that build on them. Each room puts its own answer here from its .cpp file.
#pragma once
#include <functional>

struct Neighbours {
    std::function<bool()> isLevelReady = [] { return false; };  // level: one is being readied or played
    std::function<int()> treasureLevel = [] { return 0; };      // treasure: the one to play there, 0 when not there
};
inline Neighbours& AskNeighbours() {
    static Neighbours neighbours;
    return neighbours;
}
