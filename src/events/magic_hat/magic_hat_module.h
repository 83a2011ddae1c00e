// Saved state of the magic hat event: the period in which it is open, and the current round (one climb of up to 30
// levels). Times are Unix seconds.
#pragma once
#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "foundation/analytics/ta_events.h"
#include "foundation/prop_id.h"
#include "foundation/reward.h"
#include "foundation/saves/json_encrypt_data.h"
#include "foundation/saves/unix_time.h"

enum class MagicHatState { Normal, InJoker, Replay };

struct MagicHatFields {
    UnixTime PeriodsEndTime;
    UnixTime PeriodsBeginTime;
    bool IsStartMagicHat = false;  // the event is open
    int MagicHatStarNum = 0;       // rounds started in this period
    int ReplayNum = 0;
    std::vector<int> AllRewards;  // the pot: item, count, item, count
    int MagicHatLevel = 1;        // 1 to 30, 31 when all are won
    std::array<int, 2> CurRewards{};
    std::array<int, 6> OtherThreeRewards{};
    std::vector<int> ShowRewardList;
    MagicHatState MagicState{};
    bool IsInMagicHat = false;  // a round is in progress
    bool IsFinishGuide = false;
    bool IsHaveFreeReplay = false;
    UnixTime ShowIconTipTime;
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
    void Validate() override;

    // --- The event period
    bool IsCanOpenMagicGame() const;
    void StartMagicHat();
    static int64_t GetDurationSeconds();  // of a period that starts now
    static int64_t GetCoolTimeSeconds();
    bool IsInCoolTime() const;
    bool IsEndMagic() const;
    void CloseMagicHat();
    int64_t CheckTimeLeft();  // for countdowns: closes the event when it reaches 0
    bool IsRedPoint() const;
    void SetShowIconTipTime(int64_t time) { Store(ShowIconTipTime, time); }

    // --- A round. The outcome of a level is drawn before the player picks a hat.
    void StarNewMagicHat();
    bool PayStart();                           // false: too little gold
    void CountStart(TAMagicHatOpenType type);  // counts the new round and sends its analytics events
    bool DrawLevel();                          // true: the next pick is the joker
    void ChangeMagicState(MagicHatState state);
    void SetCurRewards(std::span<const Reward> rewards);  // a list of another length is ignored
    void SetCurRewards(PropID propID, int num) { Store(CurRewards, {int(propID), num}); }
    RewardList Pot() const { return ParseRewards(AllRewards); }
    void SetOtherThreeRewards(std::span<const Reward> rewards);
    void ShowRewardsListAdd(int id);
    void MagicLevelAdd();  // passing the last level adds the grand prize to the pot
    void RewardsDicToArray();
    void FinishGuide() { Store(IsFinishGuide, true); }

    // --- Continuing after the joker
    void HaveFreeReplay() { Store(IsHaveFreeReplay, true); }
    bool HasFreeReplay() const { return IsHaveFreeReplay && FreeReplayNum == 0; }
    int ReturnReplayCost() const;  // of the next paid replay
    void FreeReplay();
    bool BuyReplay();  // false: too little gold

    // --- The end of a round
    // Returns true if there is a pot to present; Claim then ends the round. Otherwise the round has already ended.
    bool Leave();
    void Claim();            // grants the pot and ends the round
    bool ResetMagicState();  // leaves a round whose period has ended; returns as Leave does

    // --- For the developer panel
    void CloseResetMagic();
    void ResetMagicData() { Store<MagicHatFields>(*this, {}); }
    void ResetMagicHatStarNum() { Store(MagicHatStarNum, 0); }
    void ResetGuide() { Store(IsFinishGuide, false); }
    void SetMagicHatLevel(int level) { Store(MagicHatLevel, level); }

private:
    void SetOldFreeOpen();
    void ClearRound();
    void ClearTAData();
    void FinishThisRoundMagic(TAMagicHatEndStatus status);
};

MagicHatModule& MagicHats();
