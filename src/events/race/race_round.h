// One round of a race: the player and four invented opponents want to win so many levels first.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "foundation/analytics/ta_events.h"

enum class PlayerType { You, NPC };
enum class RacePlayerAbility { Expert, Pro, Good, Normal, Bad };

struct RacePlayer {
    RaceChallengeType RaceType{};
    int RoundId = 0;
    ::PlayerType PlayerType{};
    int RaceTrackID = 1;
    std::string AvatarID = "common_avatar_001";  // of an opponent
    std::string FrameID = "common_avatar_101";
    bool IsFinished = false;
    int Levels = 0;
    int LevelsFailbackAlert = 0;  // from so many it fell back, and the race screen hasn't shown it yet
    int LevelsDisplayAlert = 0;   // Levels as the race screen showed it last, as the home button did below
    int LevelsDisplayItem = 0;
    int Ranking = 1;
    int RankingDisplayAlert = 1;
    int RankingDisplayItem = 1;
    RacePlayerAbility Ability = RacePlayerAbility::Normal;
    int64_t LevelEndedTime = 0;       // its levels by passed time count from here, on the server's clock
    int64_t LevelEndedTimeLocal = 0;  // of its last turn
    int MissLevelNum = 0;             // turns that it let pass, to be made up

    std::string GetAvatarID() const;  // the player's is the chosen one
    std::string GetFrameID() const;
    bool IsSynedAlert() const;
    void SynAlert();
    bool IsSynedItem() const;
    void SynItem();

    // These return whether anything changed.
    bool DoLevelEnded(bool isFailed, int goal);                      // applies one level
    bool LevelEnded(bool isFailed, int goal, bool ignoreTimeCheck);  // the player's result, or an opponent's turn
    bool CheckLevelProgress(int goal);                               // an opponent catches up with the elapsed time
};

struct RaceRound {
    static std::vector<RacePlayer> LineUp();  // the player on track 1, then four opponents

    bool IsClaimedRewards = false;
    std::vector<RacePlayer> RacePlayers = LineUp();
    RaceChallengeType Type{};
    int RoundId = 0;  // 0: a placeholder, no round is joined

    static RaceRound Make(RaceChallengeType type, int roundId, int winNum, int loseNum);
    static RaceRound Placeholder();
    bool IsJoined() const { return RoundId > 0; }
    int GetLevels() const;  // the goal
    int Winners() const { return Type == RaceChallengeType::AirShip ? 3 : 1; }
    bool IsFinished() const;
    bool IsWin() const;
    bool HasRewardToClaim() const { return !IsClaimedRewards && IsWin(); }

    const RacePlayer& GetRacePlayerYou() const { return RacePlayers.front(); }
    std::vector<RacePlayer> GetRankingPlayers() const;          // the leader first
    const RacePlayer* GetRacePlayerRanking(int ranking) const;  // both null when nobody has that place
    const RacePlayer* GetRacePlayerRankingDisplayAlert(int ranking) const;
    int Return1stTrackId() const;

    // Compared with what the race screen showed last.
    bool IsSynedAlert() const;
    bool HasNewPlayerFinishedAlert() const;
    bool IsRankingBoxDisplayChanged() const;

    void LevelEnded(bool isFailed, bool ignoreTimeCheck);  // by the player; the opponents take their turns
    void CheckLevelProgress();                             // time has passed for the opponents
    void GmPlayerLevelEnded();
    void GmLastAILevelEnded();

private:
    void InitPlayers(int winNum, int loseNum);
    template <class Step>
    void Advance(Step step);
    static std::vector<RacePlayer*> RandomPlayers(std::vector<RacePlayer*> players);  // shuffled
    static void CheckPlayerRankings(std::vector<RacePlayer*> players, int rankingBegin);
};
