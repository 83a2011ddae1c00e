// The race: while its window is open the player wins levels in one round after the other. Airships and balloons take
// turns. Times are Unix seconds.
#pragma once
#include "events/race/race_round.h"
#include "foundation/json_encrypt_data.h"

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
    void Validate() override;

    bool IsOpen() const { return OpenType != RaceChallengeType::None; }
    bool IsCanOpen() const;
    RaceChallengeType NextType() const;  // of the next race
    int64_t GetEndDate() const;          // 0 without a race, and when the clock stands before its beginning
    bool IsExpired() const;
    bool IsFinished() const { return IsOpen() && IsExpired() && !HasRewardToClaim(); }
    bool HasRewardToClaim() const { return IsOpen() && RaceRound.IsJoined() && RaceRound.HasRewardToClaim(); }
    bool IsInRaceRound() const;  // it runs, or its prize waits

    void OpenNewRace();   // when one can open
    void JoinNextRace();  // the next round, or the lost one again; not while one runs or its prize waits
    void FinishThisRace();

    void WaitUpdateData();                // a level begins
    void RoundLevelEnded(bool isFailed);  // and ends
    void RoundCheckLevelProgress();       // the opponents went on meanwhile
    std::vector<int> ClaimRewards();      // grants the prize once; item, count, item, count
    void SynAlert(size_t player);         // the race screen shows how this one is doing
    void AllPlayerSynItem();              // the home button does
    void TARaceRoundEnd() const;

protected:
    std::string Read(const Value& from) override;
};
