// Every number of the race.
#pragma once
#include <vector>

#include "foundation/config_base.h"

// Its keys. "By ability": a list with one number for each RacePlayerAbility. Times are seconds, rates per thousand.
namespace RaceConfig {

inline constexpr const char* PlayLevelMinTime = "1";           // between two turns of an opponent
inline constexpr const char* PlayLevelMinTimeAfter = "38";     // the same from the fourth round on
inline constexpr const char* AutoPlayStartMinTimeEarly = "2";  // it must rest before it plays by passed time
inline constexpr const char* AutoPlayStartMinTime = "3";       // the same when it has come further
inline constexpr const char* AutoPlayLevelTimeEarly = "4";     // by ability: of a level played so
inline constexpr const char* AutoPlayLevelTime = "5";
inline constexpr const char* AutoPlayLevelMaxNum = "6";             // by ability: most levels at once
inline constexpr const char* LevelFailRateForBalloon = "7";         // by ability, as the next five
inline constexpr const char* LevelMissRateForBalloon = "8";         // lets a turn pass
inline constexpr const char* LevelConsecutiveRateForBalloon = "9";  // makes one up
inline constexpr const char* LevelFailRateForAirship = "10";
inline constexpr const char* LevelMissRateForAirship = "11";
inline constexpr const char* LevelConsecutiveRateForAirship = "12";
inline constexpr const char* RaceStartLevel = "13";
inline constexpr const char* RaceDuration = "14";
inline constexpr const char* RaceCoolTime = "15";               // between two races
inline constexpr const char* EveryRoundLevelsInAirShip = "16";  // the goal of each round; the last one stays
inline constexpr const char* EveryRoundLevelsInBalloon = "17";
// Prizes of the first place in rounds 1 to 5; those of the second and third follow each of the airship's.
inline constexpr int AirShipRewards[] = {18, 21, 24, 30, 33};
inline constexpr int BalloonRewards[] = {27, 28, 29, 36, 37};

// Pictures by place, or by round of the balloons.
inline constexpr const char* AirShipBoxes[] = {"Race/breakthrough_icon_005", "Race/breakthrough_icon_004",
                                               "Race/breakthrough_icon_003"};
inline constexpr const char* AirShipMedals[] = {"Race/breakthrough_icon_008", "Race/breakthrough_icon_007",
                                                "Race/breakthrough_icon_006"};
inline constexpr const char* BalloonBoxes[] = {"Race/breakthrough_icon_104", "Race/breakthrough_icon_105",
                                               "Race/breakthrough_icon_106"};
inline constexpr const char* BalloonLargeBoxes[] = {"Race/breakthrough_icon_101", "Race/breakthrough_icon_102",
                                                    "Race/breakthrough_icon_103"};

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

    std::string GetNum(const std::string& key) const;         // "" for a missing key
    std::vector<int> GetArray(const std::string& key) const;  // empty for a missing key
};
