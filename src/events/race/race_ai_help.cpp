/*
 * Decides how strong the opponents in a race are, how fast they advance and what each place pays.
 * CreatePlayerAbility draws abilities from the player's wins and losses, and an ability then
 * serves as the index into the RaceConf lists of rates and times. GetLevelNumFromEndedTime uses
 * those lists to turn the time since LevelEndedTime into levels. A list too short for an ability
 * gives 0 instead of a read past its end.
 */
#include "events/race/race_ai_help.h"

#include <algorithm>

#include "core/log_help.h"
#include "core/time_util.h"
#include "core/vl_date_online.h"
#include "core/vl_string.h"
#include "engine/base/random.h"
#include "events/race/race_conf.h"
#include "events/race/race_module.h"
#include "foundation/tables/config_mgr.h"

namespace {

using enum RacePlayerAbility;

constexpr double EarlyPart = 0.35;  // fraction of the goal
constexpr int LaterRound = 4;       // opponents play faster from here on

struct Chances {  // per thousand; otherwise one of `rest`, chosen uniformly
    int expert, pro, good = 0;
    std::vector<RacePlayerAbility> rest = {Good, Normal, Bad};
};

// One draw from 0 to 999 is matched against the ranges in order. With {30, 100}, 0 to 29 is
// Expert, 30 to 129 is Pro, and the other 870 values go to `rest`.
RacePlayerAbility DrawAbility(const Chances& chances) {
    const int draw = RewardRandom().Below(1000);
    if (draw < chances.expert) return Expert;
    if (draw < chances.expert + chances.pro) return Pro;
    if (draw < chances.expert + chances.pro + chances.good) return Good;
    return chances.rest[size_t(RewardRandom().Below(int(chances.rest.size())))];
}

// Each set adds up to 1000, so `rest` is never used here. More losses move the weight from Expert
// to Pro and, for balloons, on to Good.
Chances FirstAfterLosses(bool isBalloon, int loseNum) {
    if (loseNum == 1) return {700, 300};
    if (loseNum < 5) return {400, 600};
    if (!isBalloon) return {100, 900};
    return loseNum < 10 ? Chances{50, 550, 400} : Chances{10, 290, 700};
}

double ConfSeconds(const char* key) {
    return VLString::DoubleValue(ConfigMgr::Get<RaceConf>().GetNum(key));
}

bool HasAbility(const char* key, RacePlayerAbility ability) {
    return size_t(ability) < ConfigMgr::Get<RaceConf>().GetArray(key).size();
}

int OfAbility(const char* key, RacePlayerAbility ability) {
    return HasAbility(key, ability) ? ConfigMgr::Get<RaceConf>().GetArray(key)[size_t(ability)] : 0;
}

// The balloon list guards both types: an ability without an entry there gives 0, even if the
// airship list has one.
int RateOf(RaceChallengeType type, RacePlayerAbility ability, const char* balloonKey, const char* airShipKey) {
    if (!HasAbility(balloonKey, ability)) return 0;
    return OfAbility(type == RaceChallengeType::Balloon ? balloonKey : airShipKey, ability);
}

}  // namespace

// Returns MaxPlayers - 1 abilities. More wins make strong opponents likelier, and losses make them
// rarer again.
std::vector<RacePlayerAbility> RaceAIHelp::CreatePlayerAbility(RaceChallengeType type, int winNum, int loseNum) {
    const bool isBalloon = type == RaceChallengeType::Balloon;
    std::vector<RacePlayerAbility> drawn;
    const auto fill = [&](const Chances& chances) {
        while (drawn.size() < RaceConfig::MaxPlayers - 1) drawn.push_back(DrawAbility(chances));
    };
    if (winNum >= 2 && loseNum <= 0) {
        drawn.push_back(Expert);
        // With no chances set, each draw falls to `rest`, so all five abilities are equally
        // likely.
        fill({0, 0, 0, {Expert, Pro, Good, Normal, Bad}});
    } else if (winNum >= 2) {
        drawn.push_back(DrawAbility(FirstAfterLosses(isBalloon, loseNum)));
        while (drawn.size() < RaceConfig::MaxPlayers - 1) {
            // Checked anew for each opponent: an Expert already drawn cuts the chance of another
            // from 30 to 5 per thousand for balloons, and from 50 to 10 otherwise.
            const bool hasExpert = std::ranges::find(drawn, Expert) != drawn.end();
            const int expert = hasExpert ? (isBalloon ? 5 : 10) : (isBalloon ? 30 : 50);
            drawn.push_back(DrawAbility({expert, isBalloon ? 50 : 100}));
        }
    } else if (winNum == 1) {
        fill(loseNum < 3 ? Chances{30, 100} : Chances{10, 50});
    } else {
        // After a loss, 5 per thousand are Pro and 100 are Good; the other 895 are split between
        // Normal and Bad.
        fill(loseNum <= 0 ? Chances{0, 30} : Chances{0, 5, 100, {Normal, Bad}});
    }
    return drawn;
}

int RaceAIHelp::GetLevelNumFromEndedTime(const RacePlayer& player, int goal) {
    // Without an end time or an updated online clock, the passed time can't be worked out, so no
    // levels are added.
    if (player.LevelEndedTime == 0 || !VLDateOnline::IsUpdated()) return 0;
    const int64_t passed = UtcTimeUtil::Now() - player.LevelEndedTime;
    // With a goal of 10, an opponent with 3 levels is early and one with 4 isn't. Testing the goal
    // first prevents a division by zero.
    const bool isEarly = goal >= 1 && double(player.Levels) / goal < EarlyPart;
    const double start = isEarly ? GetAutoPlayStartMinTimeEarly() : GetAutoPlayStartMinTime();
    // `start` is only a threshold: once it is exceeded, the whole passed time counts below, not
    // just the part after it.
    if (passed <= 0 || double(passed) <= start || !HasAbility(RaceConfig::AutoPlayLevelTime, player.Ability)) return 0;
    const int level =
        OfAbility(isEarly ? RaceConfig::AutoPlayLevelTimeEarly : RaceConfig::AutoPlayLevelTime, player.Ability);
    LogHelp::LogDebug(LogLabel::System, "passedTime:{}, LevelTime:{}", passed, level);
    if (level <= 0) return 0;
    // Rounded down: 1000 passed at 300 a level gives 3, unless the ability's cap is lower. The cap
    // is applied before the cast, while the number is still 64 bits wide.
    return int(std::min<int64_t>(passed / level, OfAbility(RaceConfig::AutoPlayLevelMaxNum, player.Ability)));
}

int RaceAIHelp::GetLevelFailRate(RaceChallengeType type, RacePlayerAbility ability) {
    return RateOf(type, ability, RaceConfig::LevelFailRateForBalloon, RaceConfig::LevelFailRateForAirship);
}

int RaceAIHelp::GetLevelMissRate(RaceChallengeType type, RacePlayerAbility ability) {
    return RateOf(type, ability, RaceConfig::LevelMissRateForBalloon, RaceConfig::LevelMissRateForAirship);
}

int RaceAIHelp::GetLevelConsecutiveRate(RaceChallengeType type, RacePlayerAbility ability) {
    return RateOf(type, ability, RaceConfig::LevelConsecutiveRateForBalloon,
                  RaceConfig::LevelConsecutiveRateForAirship);
}

double RaceAIHelp::GetPlayLevelMinTime(int roundId) {
    return ConfSeconds(roundId < LaterRound ? RaceConfig::PlayLevelMinTime : RaceConfig::PlayLevelMinTimeAfter);
}

double RaceAIHelp::GetAutoPlayStartMinTimeEarly() {
    return ConfSeconds(RaceConfig::AutoPlayStartMinTimeEarly);
}

double RaceAIHelp::GetAutoPlayStartMinTime() {
    return ConfSeconds(RaceConfig::AutoPlayStartMinTime);
}

int RaceAIHelp::GetRaceStartLevel() {
    return VLString::IntValue(ConfigMgr::Get<RaceConf>().GetNum(RaceConfig::RaceStartLevel));
}

// True only at exactly three levels to go: in a round of 10 levels, at 7 but not at 6 or 8.
bool RaceAIHelp::IsShowAirShipTip() {
    const RaceRound& round = Race().RaceRound;
    return round.GetLevels() == round.GetRacePlayerYou().Levels + 3;
}

RewardList RaceAIHelp::GetRewards(RaceChallengeType type, int roundId, int ranking) {
    const bool isAirShip = type == RaceChallengeType::AirShip;
    // Balloon races pay first place only, airship races the first three. Turning down the rest
    // also keeps the indices below inside the tables.
    if (type == RaceChallengeType::None || roundId < 1 || ranking < 1 || ranking > (isAirShip ? 3 : 1)) return {};
    // Rounds 1 and 2 have their own rows, and from round 3 on the last three repeat: rounds 3, 4
    // and 5 use rows 2, 3 and 4, and round 6 uses row 2 again.
    const int row = roundId < 3 ? roundId - 1 : 2 + roundId % 3;
    using namespace RaceConfig;
    static constexpr const char* AirShipKeys[][3] = {
        {AirShipRewardFirstRoundFirstRanking, AirShipRewardFirstRoundSecondRanking,
         AirShipRewardFirstRoundThirdRanking},
        {AirShipRewardSecondRoundFirstRanking, AirShipRewardSecondRoundSecondRanking,
         AirShipRewardSecondRoundThirdRanking},
        {AirShipRewardThirdRoundFirstRanking, AirShipRewardThirdRoundSecondRanking,
         AirShipRewardThirdRoundThirdRanking},
        {AirShipRewardFourRoundFirstRanking, AirShipRewardFourRoundSecondRanking, AirShipRewardFourdRoundThirdRanking},
        {AirShipRewardFiveRoundFirstRanking, AirShipRewardFiveRoundSecondRanking, AirShipRewardFivedRoundThirdRanking}};
    static constexpr const char* BalloonKeys[] = {BalloonRewardFirstRound, BalloonRewardSecondRound,
                                                  BalloonRewardThirdRound, BalloonRewardFourRound,
                                                  BalloonRewardFiveRound};
    return ParseRewards(
        ConfigMgr::Get<RaceConf>().GetArray(isAirShip ? AirShipKeys[row][ranking - 1] : BalloonKeys[row]));
}

// Empty while the player's ranking is below 1, as GetRewards turns that down.
RewardList RaceAIHelp::GetCurRewards(const RacePlayer& player) {
    return GetRewards(player.RaceType, player.RoundId, player.Ranking);
}
