// The race: while its window is open the player wins levels in one round after the other. Airships and balloons take
// turns. Times are Unix seconds.
#pragma once
#include "events/race/race_round.h"
#include "foundation/reward.h"
#include "foundation/saves/json_encrypt_data.h"

struct RaceFields {
    int JoinNum = 0;               // races opened so far
    RaceChallengeType OpenType{};  // None: no race is open
    int64_t BeginDate = 0;
    int64_t EndDate = 0;  // stays, for the pause until the next one
    int WinNum = 0;
    int LoseNum = 0;
    int Round = 0;
    bool IsWaitUpdateData = false;  // a level was begun whose result is still to come
    int DisplayNumToClose = 0;
    ::RaceRound RaceRound;
};

class RaceModule : public SavedFields<RaceFields> {
public:
    std::string GetKey() const override;
    void InitDefaultData() override;
    void Validate() override;

    bool IsOpen() const { return OpenType != RaceChallengeType::None; }
    bool IsConfigEnable() const;  // the player's level is high enough
    bool IsInCoolTime() const;
    bool IsCanOpen() const { return !IsOpen() && IsConfigEnable() && !IsInCoolTime(); }
    static int64_t GetCoolTimeSeconds();
    static int64_t GetDurationSeconds();  // of a race that opens now
    RaceChallengeType NextType() const;   // of the next race
    int64_t GetEndDate() const;           // 0 without a race, and when the clock stands before its beginning
    int64_t GetLeftTime() const;
    bool IsExpired() const;
    bool IsOpenAndActive() const { return IsOpen() && !IsExpired(); }
    bool IsAllRaceComplete() const { return !IsOpen(); }  // rounds go on until the window ends
    bool IsFinished() const { return IsOpen() && IsExpired() && !HasRewardToClaim(); }
    bool HasRewardToClaim() const { return IsOpen() && RaceRound.IsJoined() && RaceRound.HasRewardToClaim(); }
    bool IsInRaceRound() const;  // it runs, or its prize waits
    bool IsFirstPopStartView() const { return !RaceRound.IsJoined(); }
    static bool IsLastRaceRound(const ::RaceRound& round) { return round.RoundId == 3; }
    int GetDisplayNumToClose() const { return DisplayNumToClose; }

    void OpenNewRace();   // when one can open
    void JoinNextRace();  // the next round, or the lost one again; not while one runs or its prize waits
    void FinishThisRace();
    void ClearRaceRound() { Store(RaceRound, {}); }  // an empty round stands for none
    void AddDisplayNumToClose() { Store(DisplayNumToClose, DisplayNumToClose + 1); }

    void WaitUpdateData();                                              // a level begins
    void RoundLevelEnded(bool isFailed, bool ignoreTimeCheck = false);  // and ends
    void RoundCheckLevelProgress();                                     // the opponents went on meanwhile
    void RoundRewardClaimed() { Store(RaceRound.IsClaimedRewards, true); }
    RewardList ClaimRewards();     // grants the prize once
    void SynAlert(size_t player);  // the race screen has shown this racer's progress
    void AllPlayerSynItem();       // the home button has shown everybody's
    void TARaceRoundEnd() const;

    // For the developer panel
    void GmOpenRace(RaceChallengeType type);  // a new one, whatever the pause between two
    void GmOpenRaceInRound(RaceChallengeType type, int round);
    void GmLastAiAddLevel();
    void GmSetTimeToCloseRace(int seconds);
    void GmSetAiLevelTime(int64_t seconds);  // as if the opponents had last played so long ago

protected:
    std::string Read(const Value& from) override;

private:
    void CheckOpen();
    void CheckType();
    void ResetRounds();
    void TARaceRoundStart() const;
};

RaceModule& Race();  // the saved record
