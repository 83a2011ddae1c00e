// Saved record of the player: level, lives, sign-in, avatar, outfits, streaks. Times are Unix seconds. Every change is
// saved immediately unless noted.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "foundation/analytics/ab_test_data.h"
#include "foundation/prop_id.h"
#include "foundation/saves/json_encrypt_data.h"
#include "foundation/saves/unix_time.h"

// Flags that keep old rules for existing players. Each is set on an update from before the version noted.
struct CompatibleData {
    bool OldNewGift = false;       // 1.22
    bool OldBuildGuide = false;    // 1.23
    bool OldMagicHat = false;      // 1.24
    bool OldGameGoldGet = false;   // 1.24
    bool OldClothesGuide = false;  // 1.27
    bool OldCakeOpen = false;      // 1.27
    bool OldSignOpen = false;      // 1.27
    bool OldRaceConfig = false;    // 1.27
    bool OldBuySkill = false;      // 1.37
    bool OldGoldPassOpen = false;  // 1.37
};

struct UserFields {
    int Energy = 0;             // lives; read them with GetEnergy()
    UnixTime StartRecoverTime;  // when the next life began to regenerate; 0 if lives are full
    UnixTime InfiniteEndTime;
    UnixTime InfiniteStartTime;
    int Level = 1;  // the one to play next
    int MainGuideId = 1000;
    bool HasRecharge = false;  // has paid once
    int PraiseNum = 0;         // times the rating popup was shown; it stops at 3
    UnixTime PrePraiseTime;
    bool IsFinishFirstPraise = false;
    UnixTime SignDayTime;      // the day of the last sign-in, in the player's zone
    int SignNum = 0;           // 1 to 7
    UnixTime RefreshSignTime;  // the day on which the sign-in rewards were drawn
    int LocalZone = -999;      // hours ahead of UTC, set once
    ::ABTestData ABTestData;
    std::string AvatorPath;
    std::string FramePath;
    std::string PlayerName;  // URL-encoded
    int StartUseTime = 0;    // first launch's duration in ms; -1 after a reset
    ::CompatibleData CompatibleData;
    int ContinuousFail = 0;  // levels begun since the last one won
    bool IsShowWinSteak = false;
    int ContinuousWin = 1;     // the streak carried into the next level, 0 to MaxWinStreak
    int NewcomeTotalLv = 0;    // levels won towards the next newcomer gift
    int NewcomeGiftIndex = 0;  // gifts taken
    bool IsFinishSkillGuide = false;
    bool IsFinishNewBuildGuide = false;
    bool IsAcceptPrompt = false;
    int RoleIndex = 1;  // the outfit worn
    std::vector<int> RoleClothesList = {1, 2};
    bool IsFinishRoleGuide = false;
    int NewClothesIndex = 0;                     // a new outfit that hasn't been pointed out yet
    std::vector<int> InActivitiesClotehsList;    // outfits that an event offers now
    std::vector<int> AlreadyShowRedClothesList;  // outfits whose badge was seen
    UnixTime ReturnTime;                         // the last visit at home
    int ReturnGiftLevel = 0;                     // 1 or 2: a return gift is waiting
};

class UserModule : public SavedFields<UserFields> {
public:
    static constexpr int GetMaxEnergy() { return 5; }
    static constexpr int GetRecoverCD() { return 1800; }  // seconds per life
    static constexpr int MaxWinStreak = 4;
    std::string GetKey() const override;
    void Validate() override;

    int GetEnergy();  // first adds the lives regenerated since the last call
    bool IsFull() { return GetEnergy() >= GetMaxEnergy(); }
    bool EnergyEmpty() { return !HasInfiniteEnergy() && GetEnergy() < 1; }
    bool DelEnergy(int value);  // false when there are too few, and while lives are unlimited
    bool AddEnergy(int value, bool needSave);
    int64_t GetRecoverTime();  // seconds until the next life; 0 if lives are full
    bool HasInfiniteEnergy();
    int64_t GetInfiniteTime() const;  // seconds, below 0 when it is over
    void AddInfiniteTime(int seconds);
    void CloseInfiniteEnergy();

    bool InitZone();  // sets the time zone once. True if it did; the caller then saves
    int64_t GetTodayZeroByZone() const;
    void InitRefreshSignTime();  // a new round of sign-in days begins today
    void InitSignTestData();

    void NextLevel();                            // doesn't save
    bool IsInNewcomeGift() const;                // a gift for newcomers is still to be won
    void AddNewcomeTotalLevel();                 // doesn't save
    void SetLevel(int level) { Level = level; }  // doesn't save
    void SetIsFinishSkillGuide(bool isFinish) { Store(IsFinishSkillGuide, isFinish); }
    void SetIsFinishNewBuildGuide(bool isFinish) { Store(IsFinishNewBuildGuide, isFinish); }
    void SetIsAcceptPrompt(bool isAccept) { Store(IsAcceptPrompt, isAccept); }
    void FinishRoleGuide() { Store(IsFinishRoleGuide, true); }
    void SetShowWinSteak() { Store(IsShowWinSteak, true); }
    void SetGuideId(int id);
    void SetRechargeFlag();

    void AddPraiseNum();
    bool IsFinishPraise() const { return PraiseNum > 2; }
    void SetFinishPraise();
    void SetPraiseInit();
    bool IsBeyondTime() const;  // two days have passed since the last rating popup

    void SetPlayerName(const std::string& name);
    std::string GetPlayerName() const;
    void SetPlayerAvatar(std::string avatar) { Store(AvatorPath, std::move(avatar)); }
    void SetPlayerFrame(std::string frame) { Store(FramePath, std::move(frame)); }
    std::string GetPlayerAvatar() const;
    std::string GetPlayerFrame() const;

    int GetRoleIndex();
    void SetRoleClothes(int index);
    bool IsHaveClothes(int index) const;
    void AddClothes(int index);
    bool IsHaveActivityClothes(int index) const;
    void AddActivitiesClothes(int index);
    void SubActivitiesClothes(int index);
    bool IsAlRedayShowTipClothes(int index) const;
    void AddAlRedayShowTipClothes(int index);
    void SetNewClothesIndex(int index);
    void FinishNewClothesTip() { Store(NewClothesIndex, 0); }

    void AddContinuousFailNum();
    void ClearContinuousFailNum();
    bool IsOpenWinStreak() const;
    void AddContinuousWinNum();  // what the won level carried, and one more
    void ClearContinuousWinNum();
    static void ClearCacheWinNum();

    void UpdateCurReturnTime();
    void SetReturnGiftLevel(int level);
    void ClaimReturnGift() { SetReturnGiftLevel(0); }

    bool SetInitUseTime(int milliseconds);  // only the first one counts
    bool ResetInitUseTime();                // doesn't save

    // The booster that the purchase popup offers. Not saved.
    void SetSelectBooster(PropID booster) { _curSelectBooster = booster; }
    PropID GetSelectBooster() const { return _curSelectBooster; }

    // For the developer panels
    void ResetNewCome();
    void TestSetReturnTime(int daysAgo);  // takes effect at the next start
    void TestResetShowWinSteak() { Store(IsShowWinSteak, false); }
    void TestSetWinStreak(int wins) { Store(ContinuousWin, wins); }

    // Not called by the game
    int TryGetLocalZone();
    void jumpNextSign();  // for testing: makes the last sign-in a day older
    void SubAlRedayShowTipClothes(int index);

private:
    void AddTo(std::vector<int>& list, int index, const char* duplicateMessage);

    PropID _curSelectBooster = PropID::None;
};

UserModule& User();  // the saved record
