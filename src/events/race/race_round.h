// One round of a race: the player and four AI opponents compete to win a number of levels first.
#pragma once
#include <string>
#include <vector>

#include "foundation/analytics/ta_events.h"
#include "foundation/saves/unix_time.h"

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
    int LevelsFailbackAlert = 0;  // levels lost in a fall that the race screen hasn't shown yet
    int LevelsDisplayAlert = 0;   // "Alert": the value last shown on the race screen
    int LevelsDisplayItem = 0;    // "Item": the value last shown on the home button
    int Ranking = 1;
    int RankingDisplayAlert = 1;
    int RankingDisplayItem = 1;
    RacePlayerAbility Ability = RacePlayerAbility::Normal;
    UnixTime LevelEndedTime;       // server time from which auto-played levels count
    UnixTime LevelEndedTimeLocal;  // device time of the last turn
    int MissLevelNum = 0;          // skipped turns still to be made up

    std::string GetAvatarID() const;  // for the player, their chosen avatar
    std::string GetFrameID() const;
    bool isSynedAlert() const;
    void SynAlert();
    bool IsSynedItem() const;
    void SynItem();

    // These return whether anything changed.
    bool doLevelEnded(bool isFailed, int goal);                      // applies one level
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
    const RacePlayer* GetRacePlayerRanking(int ranking) const;  // null if not found
    int Return1stTrackId() const;

    // Compared with what the race screen showed last.
    bool IsSynedAlert() const;

    void LevelEnded(bool isFailed, bool ignoreTimeCheck);  // the player ended a level; the opponents take a turn
    void CheckLevelProgress();                             // advances the opponents by the elapsed time
    void GmLastAILevelEnded();

    // Not called by the game
    std::vector<RacePlayer> GetRankingPlayers() const;  // the leader first
    const RacePlayer* GetRacePlayerRankingDisplayAlert(int ranking) const;
    bool HasNewPlayerFinishedAlert() const;
    bool IsRankingBoxDisplayChanged() const;
    void GmPlayerLevelEnded();

private:
    void InitPlayers(int winNum, int loseNum);
    template <class Step>
    void Advance(Step step);
    static std::vector<RacePlayer*> RandomPlayers(std::vector<RacePlayer*> players);  // shuffled
    static void CheckPlayerRankings(std::vector<RacePlayer*> players, int rankingBegin);
};
