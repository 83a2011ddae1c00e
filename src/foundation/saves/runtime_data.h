// Gameplay state of the current session. Not saved.
#pragma once
#include "core/singleton.h"

enum class TAPayScene;

class RuntimeData : public Singleton<RuntimeData> {
public:
    int IsFnishDressNum = 0;  // not used by the game
    TAPayScene ShopOpenScene{};
    // Where the home's counters begin after a won level, whose coins and star then fly to them; -1: the current amount.
    int GameBackGold = -1, GameBackStar = -1;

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

    // An interstitial ad may follow a level once the weight exceeds 99. Each level adds weight, higher levels more.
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

inline RuntimeData& Runtime() {
    return RuntimeData::Instance();
}
