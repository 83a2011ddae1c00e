// Saved state of the race event. While a race is open, the player competes in rounds to win levels first. Airship and
// balloon races alternate. Times are Unix seconds.
#pragma once
#include "events/race/race_round.h"
#include "foundation/reward.h"
#include "foundation/saves/json_encrypt_data.h"
#include "foundation/saves/unix_time.h"

struct RaceFields {
    int JoinNum = 0;               // races opened so far
    RaceChallengeType OpenType{};  // None: no race is open
    UnixTime BeginDate;
    UnixTime EndDate;  // kept after the race ends, for the cooldown
    int WinNum = 0;
    int LoseNum = 0;
    int Round = 0;
    bool IsWaitUpdateData = false;  // a level has started and has no result yet
    int DisplayNumToClose = 0;
    ::RaceRound RaceRound;
};

class RaceModule : public SavedFields<RaceFields> {
public:
    std::string GetKey() const override;
    void InitDefaultData() override;
    void Validate() override;

    bool IsOpen() const { return OpenType != RaceChallengeType::None; }
    bool IsAirShip() const { return OpenType == RaceChallengeType::AirShip; }
    bool IsConfigEnable() const;  // the player's level is high enough
    bool IsInCoolTime() const;
    bool IsCanOpen() const { return !IsOpen() && IsConfigEnable() && !IsInCoolTime(); }
    static int64_t GetCoolTimeSeconds();
    static int64_t GetDurationSeconds();  // of a race that opens now
    RaceChallengeType NextType() const;   // of the next race
    int64_t GetEndDate() const;           // 0 if no race is open or the clock was set back before its start
    bool IsExpired() const;
    bool IsFinished() const { return IsOpen() && IsExpired() && !HasRewardToClaim(); }
    bool HasRewardToClaim() const { return IsOpen() && RaceRound.IsJoined() && RaceRound.HasRewardToClaim(); }
    bool IsInRaceRound() const;  // a round is running, or its prize is unclaimed
    bool IsFirstPopStartView() const { return !RaceRound.IsJoined(); }

    void OpenNewRace();   // does nothing unless IsCanOpen
    void JoinNextRace();  // the next round, or a lost one again; does nothing while IsInRaceRound
    void FinishThisRace();

    void WaitUpdateData();                                              // call when a level starts
    void RoundLevelEnded(bool isFailed, bool ignoreTimeCheck = false);  // call when it ends
    void RoundCheckLevelProgress();                                     // advances the opponents by the elapsed time
    void RoundRewardClaimed() { Store(RaceRound.IsClaimedRewards, true); }
    RewardList ClaimRewards();     // grants the prize once
    void SynAlert(size_t player);  // the race screen has shown this racer's progress
    void AllPlayerSynItem();       // the home button has shown every racer's progress
    void TARaceRoundEnd() const;

    // For the developer panel
    void GmOpenRace(RaceChallengeType type);  // starts a new race, ignoring the cooldown
    void GmOpenRaceInRound(RaceChallengeType type, int round);
    void GmLastAiAddLevel();
    void GmSetTimeToCloseRace(int seconds);
    void GmSetAiLevelTime(int64_t seconds);  // as if the opponents last played `seconds` ago

    // Not called by the game
    int64_t GetLeftTime() const;
    bool IsOpenAndActive() const { return IsOpen() && !IsExpired(); }
    bool IsAllRaceComplete() const { return !IsOpen(); }  // there is no last round, only the race's end
    static bool IsLastRaceRound(const ::RaceRound& round) { return round.RoundId == 3; }
    int GetDisplayNumToClose() const { return DisplayNumToClose; }
    void ClearRaceRound() { Store(RaceRound, {}); }  // an empty round means that none is joined
    void AddDisplayNumToClose() { Store(DisplayNumToClose, DisplayNumToClose + 1); }

protected:
    std::string Read(const Value& from) override;

private:
    void CheckOpen();
    void CheckType();
    void ResetRounds();
    void TARaceRoundStart() const;
};

RaceModule& Race();  // the saved record
