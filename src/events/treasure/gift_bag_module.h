// The treasure garden behind the last level. Times are Unix seconds of the server.
#pragma once
#include <cstdint>
#include <vector>

#include "foundation/json_encrypt_data.h"
#include "rewards/prop.h"

enum class TreasureState { Unlock, InActivity, TimeEnd, Finished };

struct GiftBagFields {
    int GiftLevel = 1;       // the next round
    int GiftAwardLevel = 1;  // the box that the keys fill
    int MedalAwardLevel = 1;
    int CurRangeLevel = 0;        // the old level chosen for the next round, 0: none yet
    bool IsOpenTreasure = false;  // the player has joined
    std::vector<int> GiftLevelRangeList;
    int GiftOldProgress = 0;
    int GiftOldKeyNum = 0;
    int64_t EndTime = 0;
    bool IsTreasureInVersion = false;
    std::vector<Prop> RangeAwards;
    bool IsGetMedalRewards = false;
    bool IsInTreasureRoom = false;  // home shows the garden, and its levels are played
    bool IsAllowOpenTreasure = false;
    ::TreasureState TreasureState{};
    int JoinNum = 0;
};

class GiftBagModule : public SavedFields<GiftBagFields> {
public:
    std::string GetKey() const override;
};
