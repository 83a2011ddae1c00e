// What lower rooms ask of those that build on them. Each room puts its own answer here from its .cpp file.
#pragma once
#include <functional>
#include <string>

struct Neighbours {
    std::function<bool()> isLevelReady = [] { return false; };      // level: one is being readied or played
    std::function<int()> treasureLevel = [] { return 0; };          // treasure: the one to play there, 0 when not there
    std::function<int()> treasureRound = [] { return 0; };          // and the number that players see for it
    std::function<bool()> showInterstitial = [] { return false; };  // services: an advertisement; whether one shows
    std::function<bool()> hasAdChoices = [] { return false; };      // services: the player may choose about them
    std::function<bool()> isAdDisabled = [] { return false; };      // services: they make this device stand still
    std::function<std::string()> supportCode = [] { return ""; };   // services: by which support finds the reports
    // shop: the piggy bank after a won level, when its time has come; then it calls back
    std::function<bool(std::function<void()>)> showPiggyBank = [](const auto&) { return false; };
    std::function<void()> onPlayerReturned = [] {};                 // shop: after a long time; it may offer more
    std::function<bool()> areRewardsFlying = [] { return false; };  // rewards: to the counters
    std::function<bool()> hasLevelGuide = [] { return false; };     // tutorial: it has still something to say
    std::function<std::string()> girlClothes = [] { return ""; };   // home: what she wears, as her figure names it
};
inline Neighbours& AskNeighbours() {
    static Neighbours neighbours;
    return neighbours;
}
