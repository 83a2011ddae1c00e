// One round of a race: the player and four invented opponents want to win so many levels first.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "foundation/ta_events.h"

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
    bool DoLevelEnded(bool isFailed, int goal);  // whether that changed anything
};

struct RaceRound {
    static constexpr int MaxPlayers = 5;

    bool IsClaimedRewards = false;
    std::vector<RacePlayer> RacePlayers = std::vector<RacePlayer>(MaxPlayers);  // the player comes first
    RaceChallengeType Type{};
    int RoundId = 0;  // 0: none is joined

    static RaceRound Make(RaceChallengeType type, int roundId, int winNum, int loseNum);
    bool IsJoined() const { return RoundId > 0; }
    const RacePlayer& GetRacePlayerYou() const { return RacePlayers.front(); }
    int GetLevels() const;  // the goal
    int Winners() const { return Type == RaceChallengeType::AirShip ? 3 : 1; }
    bool IsFinished() const;
    bool IsWin() const;
    bool HasRewardToClaim() const { return !IsClaimedRewards && IsWin(); }
    bool IsSynedAlert() const;

    void LevelEnded(bool isFailed);  // by the player; the opponents have their turns
    void CheckLevelProgress();       // time has passed for the opponents

private:
    template <class Step>
    void Advance(Step step);
};
