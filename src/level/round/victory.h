// Victory animation: the remaining board falls and each unused ball becomes a coin; a tap skips it. Then come the piggy
// bank, an interstitial ad if due, and the results popup.
#pragma once
#include <vector>

#include "engine/clips/tween.h"
#include "engine/graphics/shapes.h"
#include "engine/scene/part.h"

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
    void SwapGoalForGold();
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

    void ShowGetStars();  // ends the animation; only the first call counts
    Routine CheckPiggyGoldAni();
    void ContinueTryWinAd();  // when the piggy bank popup closes or times out, whichever comes first
    void TryWinAd();
    void OpenSettlement();

    Part<Node> _blackMask{this, "BlackMask"};
    int _balls = 0, _landed = 0;  // unused balls, and how many of their coins have landed
    std::vector<Tween> _goldTweenList;
    Ref<Node> _levelComplete;
    bool _breakFinish = false, _waitsForPiggy = false;
};
