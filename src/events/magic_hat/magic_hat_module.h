// The magic hat event: the window in which it is open, and the run in it. Times are Unix seconds.
#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "foundation/json_encrypt_data.h"

enum class MagicHatState { Normal, InJoker, Replay };
enum class TAMagicHatOpenType { None, Free, Video, Coins };
enum class TAMagicHatEndStatus { None, Claim, Fail };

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
    std::string GetKey() const override;
};
