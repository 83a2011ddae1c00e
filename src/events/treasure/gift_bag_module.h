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

    // --- Its time
    static int64_t OfferEnd();        // until when players may join, 0: never
    static bool JudgeOpenTreasure();  // it may be joined, and the player is past the last level
    bool IsTreasureTimeEnd() const;
    int64_t TimeLeft() const;
    void InitEndTime();    // before the player joins: who comes late has an hour all the same
    void JudgeNewEvent();  // who has not joined hears of the next one, or that it is over
    void SetJoinTreasure();
    void SetIsInTreasureRoom(bool isIn);
    void FinishTreasure();  // all that was gathered goes

    // --- Its rounds
    int ReturnGiftLevel();  // the old level to play next; the same until it is won. 0: there is none
    void AddGiftLevel();    // it is won

    // --- Boxes, opened with keys
    std::string BoxKind() const;  // "Copper", as its template and its clip are called
    int ReturnTreasureKeyNeed() const;
    int GetKeyProgress() const;              // percent, more than 100 with keys left over
    void SetOldProgress();                   // remembers it, to be seen growing later
    std::vector<int> ReturnTreasureAward();  // item, count, item, count; the same until the box is opened
    bool OpenBox();                          // grants that and pays the keys; false when there are too few

    // --- Medals, which grow in five steps
    bool IsMedalLevelMax() const;
    int MedalNeed() const;  // for the next step
    int MedalGold(int step) const;
    bool MedalLevelUp();    // pays for it; false when there are too few medals
    int GetMedalRewards();  // grants the gold, once. Answers it

    // --- For developers
    void ResetGiftBagData();
    void SetLastGiftLevel();  // the present level is the last of its cycle
    void GmResetGift();
    void GmResetMedal();

private:
    void InitGiftLevel();
    void Reset();
};
