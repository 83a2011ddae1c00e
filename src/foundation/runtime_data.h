// What the present run knows of the player's play. Nothing of it is saved.
#pragma once
#include "foundation/prop_id.h"
#include "foundation/ta_events.h"

struct RuntimeData {
    int IsFnishDressNum = 0;
    TAPayScene ShopOpenScene{};
    int RunMedal = 0;               // medals won, still to be shown on the medal page
    int RunMedalInBtn = 0;          // the same on its button
    bool IsDoubleTreasure = false;  // the next treasure reward counts twice
    bool IsOpenJokerView = false;
    int GameBackGold = -1;  // what the counter shows first when the player comes home; -1: what there is
    int GameBackStar = -1;
    int InitClothesIndex = -1;  // the outfit that the wardrobe opens with

    // An advertisement may come after a level once its weight has passed 99. Levels add to it, harder bands more.
    static bool InterstitialIsLock(int level);
    void AddInterstitialWin(int level);
    void AddInterstitialFail(int level);
    bool CanShowInterstitial() const { return InterstitialWeight > 99; }
    int InterstitialWeight = 0;
};
