// The magic hat event: the window in which it is open, and the run in it. Times are Unix seconds.
#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "foundation/json_encrypt_data.h"
#include "foundation/prop_id.h"
#include "foundation/ta_events.h"

enum class MagicHatState { Normal, InJoker, Replay };

struct MagicHatFields {
    int64_t PeriodsEndTime = 0;
    int64_t PeriodsBeginTime = 0;
    bool IsStartMagicHat = false;  // the window is open
    int MagicHatStarNum = 0;       // runs in it
    int ReplayNum = 0;
    std::vector<int> AllRewards;  // the pot: item, count, item, count
    int MagicHatLevel = 1;        // 1 to 30, 31 when all are won
    std::array<int, 2> CurRewards{};
    std::array<int, 6> OtherThreeRewards{};
    std::vector<int> ShowRewardList;
    MagicHatState MagicState{};
    bool IsInMagicHat = false;  // a run is on
    bool IsFinishGuide = false;
    bool IsHaveFreeReplay = false;
    int64_t ShowIconTipTime = 0;
    int FreeReplayNum = 0;
    TAMagicHatOpenType MagicHatOpenType{};
    int MagicHatReviveFree = 0;
    int MagicHatReviveCoins = 0;
    int ConsumeCoins = 0;
    int BonusCoins = 0;
    TAMagicHatEndStatus MagicHatEndStatus{};
    bool OldPlayerFreeOpen = false;
    bool IsSetOldPlayer = false;
};

class MagicHatModule : public SavedFields<MagicHatFields> {
public:
    static constexpr int LastLevel = 30, StartCost = 300;

    std::string GetKey() const override;

    // --- The window
    bool IsCanOpenMagicGame() const;
    void StartMagicHat();
    int64_t TimeLeft();       // 0 when it is over; closes it then
    bool IsRedPoint() const;  // its button has something new today
    void HideRedPoint();

    // --- A run. Whatever the player picks was drawn before.
    // Takes the price of one for gold. False when there is too little of it, and nothing has changed.
    bool StarNewMagicHat(TAMagicHatOpenType type);
    bool InitMagicHatProp();  // draws what the hats of this level hide. True: the joker is in the one to be picked
    void SetCurRewards(PropID id, int num);
    void WinLevel();  // its reward goes into the pot. The last one adds the grand prize
    void HitJoker();
    int ReturnReplayCost() const;  // 0 for the free one, in the player's first run
    bool BuyReplay();              // false: too little gold
    void FinishGuide();

    // Leaves a run. True when its pot must first be shown to the player; then Claim.
    bool Leave();
    void Claim();
    // A run whose window has closed is left, too, at home. As Leave.
    bool LeaveClosed();

private:
    void SetOldFreeOpen();
    void ResetRun();
    void FinishThisRoundMagic(TAMagicHatEndStatus status);
};
