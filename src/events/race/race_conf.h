// Config table of the race event: timing, AI rates, goals and rewards.
#pragma once
#include <map>
#include <vector>

#include "foundation/tables/config_base.h"

// The table's keys. "By ability": a list with one number per RacePlayerAbility. Times are seconds, rates per thousand.
namespace RaceConfig {

inline constexpr const char* PlayLevelMinTime = "1";           // between two turns of an opponent
inline constexpr const char* PlayLevelMinTimeAfter = "38";     // the same from the fourth round on
inline constexpr const char* AutoPlayStartMinTimeEarly = "2";  // idle time before an opponent auto-plays
inline constexpr const char* AutoPlayStartMinTime = "3";       // the same later in the round
inline constexpr const char* AutoPlayLevelTimeEarly = "4";     // by ability: duration of an auto-played level
inline constexpr const char* AutoPlayLevelTime = "5";
inline constexpr const char* AutoPlayLevelMaxNum = "6";             // by ability: most levels at once
inline constexpr const char* LevelFailRateForBalloon = "7";         // by ability, like the next five
inline constexpr const char* LevelMissRateForBalloon = "8";         // skips a turn
inline constexpr const char* LevelConsecutiveRateForBalloon = "9";  // makes up a skipped turn
inline constexpr const char* LevelFailRateForAirship = "10";
inline constexpr const char* LevelMissRateForAirship = "11";
inline constexpr const char* LevelConsecutiveRateForAirship = "12";
inline constexpr const char* RaceStartLevel = "13";
inline constexpr const char* RaceDuration = "14";
inline constexpr const char* RaceCoolTime = "15";               // between two races
inline constexpr const char* EveryRoundLevelsInAirShip = "16";  // goal by round; the third one repeats
inline constexpr const char* EveryRoundLevelsInBalloon = "17";

// Reward lists: item, count, item, count.
inline constexpr const char* AirShipRewardFirstRoundFirstRanking = "18";
inline constexpr const char* AirShipRewardFirstRoundSecondRanking = "19";
inline constexpr const char* AirShipRewardFirstRoundThirdRanking = "20";
inline constexpr const char* AirShipRewardSecondRoundFirstRanking = "21";
inline constexpr const char* AirShipRewardSecondRoundSecondRanking = "22";
inline constexpr const char* AirShipRewardSecondRoundThirdRanking = "23";
inline constexpr const char* AirShipRewardThirdRoundFirstRanking = "24";
inline constexpr const char* AirShipRewardThirdRoundSecondRanking = "25";
inline constexpr const char* AirShipRewardThirdRoundThirdRanking = "26";
inline constexpr const char* AirShipRewardFourRoundFirstRanking = "30";
inline constexpr const char* AirShipRewardFourRoundSecondRanking = "31";
inline constexpr const char* AirShipRewardFourdRoundThirdRanking = "32";
inline constexpr const char* AirShipRewardFiveRoundFirstRanking = "33";
inline constexpr const char* AirShipRewardFiveRoundSecondRanking = "34";
inline constexpr const char* AirShipRewardFivedRoundThirdRanking = "35";
inline constexpr const char* BalloonRewardFirstRound = "27";
inline constexpr const char* BalloonRewardSecondRound = "28";
inline constexpr const char* BalloonRewardThirdRound = "29";
inline constexpr const char* BalloonRewardFourRound = "36";
inline constexpr const char* BalloonRewardFiveRound = "37";

inline constexpr int MaxPlayers = 5;

// Pictures in the group "Race".
inline constexpr const char* AirShipFirstRankingBox = "breakthrough_icon_005";
inline constexpr const char* AirShipSecRankingBox = "breakthrough_icon_004";
inline constexpr const char* AirShipThirdRankingBox = "breakthrough_icon_003";
inline constexpr const char* AirShipFirstRankingMedal = "breakthrough_icon_008";
inline constexpr const char* AirShipSecRankingMedal = "breakthrough_icon_007";
inline constexpr const char* AirShipThirdRankingMedal = "breakthrough_icon_006";
inline constexpr const char* BalloonFirstRankingMedal = "breakthrough_icon_009";
inline constexpr const char* BalloonFirstRoundBox = "breakthrough_icon_104";
inline constexpr const char* BalloonSecondRoundBox = "breakthrough_icon_105";
inline constexpr const char* BalloonThirdRoundBox = "breakthrough_icon_106";
inline constexpr const char* AirShipMedals[] = {AirShipFirstRankingMedal, AirShipSecRankingMedal,
                                                AirShipThirdRankingMedal};

}  // namespace RaceConfig

struct RaceConfBase {
    int Id = 0;
    std::string Num;
    std::string Str;
};

class RaceConf : public ConfigTable<std::string, RaceConfBase> {
public:
    std::string GetName() const override;
    std::string GetFilePath() const override;  // players from old versions keep their table

    std::string GetNum(const std::string& key) const;                // "" for a missing key
    const std::vector<int>& GetArray(const std::string& key) const;  // empty for a missing key

    // Not called by the game
    std::string GetString(const std::string& key) const;  // "" for a missing key

private:
    mutable std::map<std::string, std::vector<int>> _arrays;
};
