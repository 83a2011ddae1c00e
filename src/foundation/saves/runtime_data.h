// What the present run knows of the player's play. Nothing of it is saved.
#pragma once
#include "foundation/analytics/ta_events.h"

class RuntimeData {
public:
    int IsFnishDressNum = 0;
    TAPayScene ShopOpenScene{};
    int GameBackGold = -1;  // what the counter shows first when the player comes home; -1: what there is
    int GameBackStar = -1;

    // Medals won that the medal page and its button have not shown yet.
    void AddRunMedal(int medalNum) { _runMedal += medalNum; }
    int GetRunMedal() const { return _runMedal; }
    void ClearRunMedal() { _runMedal = 0; }
    void AddRunMedalInBtn(int medalNum) { _runMedalInBtn += medalNum; }
    int GetRunMedalBtnNum() const { return _runMedalInBtn; }
    void ClaerRunMedalInBtn() { _runMedalInBtn = 0; }

    void SetDoubleTreasure(bool isDouble) { _isDoubleTreasure = isDouble; }  // the next treasure reward counts twice
    bool ReturnIsDoubleTreasure() const { return _isDoubleTreasure; }

    void SetIsOpenJokerView() { _isOpenJokerView = true; }
    void ClearIsOpenJokerView() { _isOpenJokerView = false; }
    bool ReturnIsOpenJokerView() const { return _isOpenJokerView; }

    int InitClothesIndex() const { return _initClothesIndex; }  // the outfit that the wardrobe opens with, or -1
    void SetInitClothesIndex(int index) { _initClothesIndex = index; }
    void ResetInitClothesIndex() { _initClothesIndex = -1; }

    // An ad may come after a level once the weight has passed 99. Levels add to it, higher bands more.
    static bool InterstitialIsLock(int level);
    void AddInterstitialWin(int level);
    void AddInterstitialFail(int level);
    int InterstitialWeight() const { return _interstitialWeight; }
    bool CanShowInterstitial() const { return _interstitialWeight > 99; }
    void ResetInterstitialWeight() { _interstitialWeight = 0; }

private:
    int _runMedal = 0, _runMedalInBtn = 0, _initClothesIndex = -1, _interstitialWeight = 0;
    bool _isDoubleTreasure = false, _isOpenJokerView = false;
};
