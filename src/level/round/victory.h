// A won level is celebrated: what is left of the board falls, each ball left in the cup becomes a coin. A touch ends it
// early. Then the level is settled.
#pragma once
#include <vector>

#include "engine/clips/tween.h"
#include "engine/graphics/shapes.h"

class Victory : public Component {
public:
    struct Fields {
        Ref<Line> posLine;  // where fireworks burst
    } fields;

    void OnCreate() override;

private:
    void OnGameVictory() { Run(OnGameVictoryEnd()); }
    Routine OnGameVictoryEnd();  // waits for the goal to fill
    Routine PlayGameVictoryEffect();
    void ShowTopGold(int coins);
    void PlayLevelComplete();
    Routine PlayFireworks(double delay);
    Routine EndGameLaunch();
    void OnThrownBallEnd(Point at);
    void TreasurePlayEnd();  // no coins in the treasure room
    void CreateGoldCoin(Point at);
    void OnGoldCoinPlayEnd();
    Routine AllowSkip();
    void SkipAnimation();

    void ShowGetStars();  // the end of it, once
    Routine CheckPiggyGoldAni();
    void ContinueTryWinAd();  // when the piggy bank's popup closes or has had its time, whichever comes first
    void TryWinAd();

    int _balls = 0, _landed = 0;  // thrown out of the cup; those that have become what they become
    std::vector<Tween> _goldTweenList;
    Ref<Node> _levelComplete;
    bool _breakFinish = false, _waitsForPiggy = false;
};
