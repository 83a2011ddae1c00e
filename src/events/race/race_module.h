// The race against four invented opponents: rounds of won levels, one after the other, while its window is open. Times
// are Unix seconds.
#pragma once
#include <cstdint>
#include <vector>

#include "foundation/json_encrypt_data.h"

enum class RaceChallengeType { None, AirShip, Balloon };
enum class PlayerType { You, NPC };
enum class RacePlayerAbility { Expert, Pro, Good, Normal, Bad };

struct RacePlayer {
    RaceChallengeType RaceType{};
    int RoundId = 0;
    ::PlayerType PlayerType{};
    int RaceTrackID = 1;
    std::string AvatarID;
    std::string FrameID;
    bool IsFinished = false;
    int Levels = 0;
    int LevelsFailbackAlert = 0;
    int LevelsDisplayAlert = 0;  // Levels as the race screen showed it last, as the home button did below
    int LevelsDisplayItem = 0;
    int Ranking = 1;
    int RankingDisplayAlert = 1;
    int RankingDisplayItem = 1;
    RacePlayerAbility Ability = RacePlayerAbility::Normal;
    int64_t LevelEndedTime = 0;
    int64_t LevelEndedTimeLocal = 0;
    int MissLevelNum = 0;
};

struct RaceRound {
    bool IsClaimedRewards = false;
    std::vector<RacePlayer> RacePlayers;  // the player comes first
    RaceChallengeType Type{};
    int RoundId = 0;  // 0: none is joined
};

struct RaceFields {
    int JoinNum = 0;  // races opened so far
    RaceChallengeType OpenType{};
    int64_t BeginDate = 0;
    int64_t EndDate = 0;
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
};
