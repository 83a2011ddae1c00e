// The treasure garden behind the last level. Times are Unix seconds of the server.
#pragma once
#include <cstdint>
#include <vector>

#include "foundation/reward.h"
#include "foundation/saves/json_encrypt_data.h"
#include "inventory/prop.h"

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
    static GiftBagModule& Get();
    std::string GetKey() const override;
    void Validate() override;

    // --- Its time
    bool IsTreasureTimeEnd() const;
    int64_t TimeLeft() const;  // 0 once it is over
    bool IsTreasureEnd() const { return !IsOpenTreasure; }
    void SetEndTime(int64_t endTime);
    void SetTreasureState(::TreasureState treasureState);
    void SetJoinTreasure();
    void SetIsInTreasureRoom(bool isIn);
    void SetIsAllowOpenTreasure(bool isAllow);
    void FinishTreasure();  // takes away all keys and medals

    // --- Its rounds
    void InitGiftLevel();                  // fills the pool of old levels when it is empty
    int ReturnGiftLevel();                 // the level to play next, the same until it is won; 0: there is none
    void SetCurGiftRangeLevel(int level);  // 0: draws one from a new pool
    int ReturnLevelNum() const { return int(GiftLevelRangeList.size()); }
    void AddGiftLevel();  // it is won

    // --- Boxes, opened with keys
    static int Keys();
    std::string BoxKind() const;  // "Copper", as its template and its clip are called
    int ReturnTreasureKeyNeed() const;
    int GetKeyProgress() const;  // percent, more than 100 with keys left over
    bool IsBoxDue() const { return GetKeyProgress() >= 100; }
    void SetOldProgress(int oldProgress);  // where the bar's next animation starts
    RewardList ReturnTreasureAward();      // the same until the box is opened
    bool OpenBox();                        // grants that and pays the keys; false when there are too few

    // --- Medals, which rise in five levels
    static int Medals();
    bool IsMedalLevelMax() const;
    int MedalNeed() const;     // for the next level
    bool RaiseMedal();         // pays for as many levels as the medals allow; false: for none
    bool GetMedalRewardsed();  // grants the level's gold, once and only to a player who has joined

    // --- For developers
    void ResetGiftBagData();
    void SetLastGiftLevel();  // the present level is the last of its cycle
    void GmSetGiftLevel(int level);
    void GmResetGift();
    void GmResetMedal();

private:
    void DrawGiftLevel();
    void RemoveFinishedLevel(int level);
    void ReSetRangeAward();
    void TreasureGiftLevelUp();
    void Reset();
};
