// Saved state of the treasure garden, the event after the last level: its rounds, boxes and medals. Times are Unix
// seconds of server time.
#pragma once
#include <cstdint>
#include <vector>

#include "foundation/reward.h"
#include "foundation/saves/json_encrypt_data.h"
#include "foundation/saves/unix_time.h"
#include "inventory/prop.h"

enum class TreasureState { Unlock, InActivity, TimeEnd, Finished };

struct GiftBagFields {
    int GiftLevel = 1;       // the next round
    int GiftAwardLevel = 1;  // the box that the next keys open
    int MedalAwardLevel = 1;
    int CurRangeLevel = 0;        // the level replayed in the next round; 0 if not drawn yet
    bool IsOpenTreasure = false;  // the player has joined
    std::vector<int> GiftLevelRangeList;
    int GiftOldProgress = 0;
    int GiftOldKeyNum = 0;
    UnixTime EndTime;
    bool IsTreasureInVersion = false;
    std::vector<Prop> RangeAwards;
    bool IsGetMedalRewards = false;
    bool IsInTreasureRoom = false;  // the home shows the garden, and Play starts a garden round
    bool IsAllowOpenTreasure = false;
    ::TreasureState TreasureState{};
    int JoinNum = 0;
};

class GiftBagModule : public SavedFields<GiftBagFields> {
public:
    std::string GetKey() const override;
    void Validate() override;

    // --- Duration
    bool IsTreasureTimeEnd() const;
    int64_t TimeLeft() const;  // 0 once it is over
    void SetEndTime(int64_t endTime);
    void SetTreasureState(::TreasureState treasureState);
    void SetJoinTreasure();
    void SetIsInTreasureRoom(bool isIn);
    void SetIsAllowOpenTreasure(bool isAllow);
    void FinishTreasure();  // also removes all keys and medals

    // --- Rounds
    void InitGiftLevel();                  // refills the pool of replayable levels if it is empty
    int ReturnGiftLevel();                 // the level to play next, the same until it is won; 0 if the pool is empty
    void SetCurGiftRangeLevel(int level);  // 0 refills the pool and draws from it
    int ReturnLevelNum() const { return int(GiftLevelRangeList.size()); }
    void AddGiftLevel();  // advances to the next round after a win

    // --- Boxes, opened with keys
    static int Keys();
    std::string BoxKind() const;  // e.g. "Copper"; part of its template and clip names
    int ReturnTreasureKeyNeed() const;
    int GetKeyProgress() const;  // percent; above 100 with spare keys
    bool IsBoxDue() const { return GetKeyProgress() >= 100; }
    void SetOldProgress(int oldProgress);  // where the bar's next animation starts
    RewardList ReturnTreasureAward();      // the same until the box is opened
    bool OpenBox();                        // spends the keys and grants the contents; false with too few keys

    // --- Medals, which upgrade through five levels
    static int Medals();
    bool IsMedalLevelMax() const;
    int MedalNeed() const;     // for the next level
    void MedalLevelUp();       // spends no medals
    bool RaiseMedal();         // spends medals on as many levels as possible; false if the level is unchanged
    bool GetMedalRewardsed();  // grants the medal level's gold, once, and only after joining

    // --- For developers
    void ResetGiftBagData();
    void SetLastGiftLevel();  // makes the current level the only one left in the pool
    void GmSetGiftLevel(int level);
    void GmResetGift();
    void GmResetMedal();

    // Not called by the game
    bool IsTreasureEnd() const { return !IsOpenTreasure; }

private:
    void DrawGiftLevel();
    void RemoveFinishedLevel(int level);
    void ReSetRangeAward();
    void TreasureGiftLevelUp();
    void Reset();
};

GiftBagModule& Garden();
