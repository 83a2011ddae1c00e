/*
 * Simulates a round between the player and the AI opponents. Level results and elapsed time both
 * enter through Advance, which runs a step for the racers still running and then ranks them below
 * those who finished earlier. A step ends in doLevelEnded, which applies one won or lost level;
 * opponents reach it through PlayLevels, which draws their results at random by ability. Beside
 * the real ranks and levels, racers hold the values last shown on the race screen and the home
 * button, and the SynAlert and SynItem methods bring those up to date.
 */
#include "events/race/race_round.h"

#include <algorithm>

#include "core/log_help.h"
#include "core/time_util.h"
#include "core/vl_date_online.h"
#include "engine/base/random.h"
#include "events/race/race_ai_help.h"
#include "events/race/race_conf.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"

namespace {

constexpr int Avatars = 9, Frames = 6;  // choices for opponents

// Yields a number from 1 to count after a fixed prefix, such as common_avatar_007. A count above 9
// would add a digit and change the length of the name.
std::string DrawName(const char* prefix, int count) {
    return prefix + std::to_string(1 + RewardRandom().Below(count));
}

// With 250, the draws 0 to 249 out of 0 to 999 succeed, a chance of one in four.
bool Happens(int perThousand) {
    return RewardRandom().Below(1000) < perThousand;
}

// Stops as soon as the opponent reaches the goal, so a large count can't carry Levels past it.
bool PlayLevels(RacePlayer& opponent, int goal, int count) {
    bool isChanged = false;
    for (int i = 0; i < count && !opponent.IsFinished; i++) {
        const bool isFailed = Happens(RaceAIHelp::GetLevelFailRate(opponent.RaceType, opponent.Ability));
        isChanged |= opponent.doLevelEnded(isFailed, goal);
    }
    return isChanged;
}

// The opponent plays one level and may make up earlier skipped turns.
bool PlayTurn(RacePlayer& opponent, int goal) {
    bool isChanged = PlayLevels(opponent, goal, 1);
    const int makeUpRate = RaceAIHelp::GetLevelConsecutiveRate(opponent.RaceType, opponent.Ability);
    // Each skipped turn gets one chance to be made up and is then dropped, whether or not the draw
    // succeeds. With MissLevelNum 2, the opponent plays one to three levels in this turn.
    for (; opponent.MissLevelNum > 0 && !opponent.IsFinished; opponent.MissLevelNum--) {
        if (Happens(makeUpRate)) isChanged |= PlayLevels(opponent, goal, 1);
    }
    return isChanged;
}

// The result points into the given vector, so it is valid only as long as that vector isn't
// resized or destroyed.
const RacePlayer* FindRacer(const std::vector<RacePlayer>& players, int RacePlayer::*field, int value) {
    const auto found = std::ranges::find(players, value, field);
    return found != players.end() ? &*found : nullptr;
}

}  // namespace

std::string RacePlayer::GetAvatarID() const {
    return PlayerType == PlayerType::You ? User().GetPlayerAvatar() : AvatarID;
}

std::string RacePlayer::GetFrameID() const {
    return PlayerType == PlayerType::You ? User().GetPlayerFrame() : FrameID;
}

bool RacePlayer::isSynedAlert() const {
    // LevelsFailbackAlert catches a fall that the level count hides: shown at 0, up to 3, then
    // back to 0 leaves Levels equal to LevelsDisplayAlert, yet the fall hasn't been shown.
    if (Ranking == RankingDisplayAlert && Levels == LevelsDisplayAlert && LevelsFailbackAlert == 0) return true;
    LogHelp::LogDebug(
        LogLabel::System,
        "RaceTrackID:{} Ranking:{}, RankingDisplay:{}, Level:{}, LevelsDisplay:{}, LevelsFailBackAlert:{}", RaceTrackID,
        Ranking, RankingDisplayAlert, Levels, LevelsDisplayAlert, LevelsFailbackAlert);
    return false;
}

void RacePlayer::SynAlert() {
    RankingDisplayAlert = Ranking;
    LevelsDisplayAlert = Levels;
    LevelsFailbackAlert = 0;
}

bool RacePlayer::IsSynedItem() const {
    return Ranking == RankingDisplayItem && Levels == LevelsDisplayItem;
}

void RacePlayer::SynItem() {
    RankingDisplayItem = Ranking;
    LevelsDisplayItem = Levels;
}

// A lost level costs nothing in an airship race but sends a balloon back to 0. The highest unseen
// fall is kept: falling from 4 and later from 2 leaves LevelsFailbackAlert at 4. Type None, as in
// the placeholder, ignores results.
bool RacePlayer::doLevelEnded(bool isFailed, int goal) {
    if (RaceType == RaceChallengeType::None) return false;
    if (!isFailed) {
        IsFinished = ++Levels >= goal;
        return true;
    }
    if (RaceType == RaceChallengeType::AirShip) return false;
    LevelsFailbackAlert = std::max(LevelsFailbackAlert, Levels);
    Levels = 0;
    return true;
}

bool RacePlayer::LevelEnded(bool isFailed, int goal, bool ignoreTimeCheck) {
    if (IsFinished) return false;
    const bool isYou = PlayerType == PlayerType::You;
    // Must be worked out before LevelEndedTime is moved to now, or the time that has passed would
    // be lost.
    const int elapsedLevels = isYou ? 0 : RaceAIHelp::GetLevelNumFromEndedTime(*this, goal);
    if (VLDateOnline::IsUpdated()) LevelEndedTime = UtcTimeUtil::Now();
    if (isYou) {
        LogHelp::LogDebug(LogLabel::System, "You!!!");
        return doLevelEnded(isFailed, goal);
    }
    // Opponents first play the levels owed for elapsed time, then may take a turn of their own in
    // answer to the player's level. The result of the player's level has no effect on theirs.
    bool isChanged = PlayLevels(*this, goal, elapsedLevels);
    const int64_t now = TimeUtil::Now();
    // A turn is refused if the last one was less than the minimum playing time ago. A
    // LevelEndedTimeLocal of 0 means no turn yet, so the first isn't held back.
    const bool isBusy =
        LevelEndedTimeLocal != 0 && double(now - LevelEndedTimeLocal) < RaceAIHelp::GetPlayLevelMinTime(RoundId);
    if (IsFinished || (isBusy && !ignoreTimeCheck)) return isChanged;
    // Set before the draw for a miss, so a skipped turn also starts the waiting time.
    LevelEndedTimeLocal = now;
    if (Happens(RaceAIHelp::GetLevelMissRate(RaceType, Ability))) {
        MissLevelNum++;
        return isChanged;
    }
    isChanged |= PlayTurn(*this, goal);
    if (!IsFinished) LogHelp::LogDebug(LogLabel::System, "Npc Result:{}", isChanged);
    return isChanged;
}

bool RacePlayer::CheckLevelProgress(int goal) {
    if (IsFinished || PlayerType == PlayerType::You) return false;
    const int count = RaceAIHelp::GetLevelNumFromEndedTime(*this, goal);
    if (count > 0) LevelEndedTimeLocal = TimeUtil::Now();
    // The first check starts the clock when LevelEndedTime is still 0. Otherwise a check that
    // yields no level leaves the time alone, so short intervals add up until they are worth one.
    if ((count > 0 || LevelEndedTime == 0) && VLDateOnline::IsUpdated()) LevelEndedTime = UtcTimeUtil::Now();
    return PlayLevels(*this, goal, count);
}

// --- The round

std::vector<RacePlayer> RaceRound::LineUp() {
    std::vector<RacePlayer> players(RaceConfig::MaxPlayers);
    int track = 0;
    for (RacePlayer& player : players) {
        // Racers start ranked by track, 1 to 5, with the player first, where GetRacePlayerYou
        // expects them. Marking the values as shown keeps a new round from looking like unseen
        // progress.
        player.RaceTrackID = player.Ranking = ++track;
        player.PlayerType = track == 1 ? PlayerType::You : PlayerType::NPC;
        player.SynAlert();
        player.SynItem();
    }
    return players;
}

RaceRound RaceRound::Make(RaceChallengeType type, int roundId, int winNum, int loseNum) {
    LogHelp::LogDebug(LogLabel::System, "New Round!!!! RoundId:{}", roundId);
    RaceRound round = {.Type = type, .RoundId = roundId};
    round.InitPlayers(winNum, loseNum);
    return round;
}

// The placeholder is never played, so its random draws must not change a seed's rewards.
RaceRound RaceRound::Placeholder() {
    // Copies the generator's state and puts it back after Make has drawn avatars and abilities.
    const Random stream = RewardRandom();
    RaceRound round = Make(RaceChallengeType::None, 0, 0, 0);
    RewardRandom() = stream;
    return round;
}

void RaceRound::InitPlayers(int winNum, int loseNum) {
    std::vector<RacePlayerAbility> abilities = RaceAIHelp::CreatePlayerAbility(Type, winNum, loseNum);
    for (RacePlayer& player : RacePlayers) {
        // Set for the player too, before the skip, as doLevelEnded ignores a racer whose type is
        // None.
        player.RaceType = Type;
        player.RoundId = RoundId;
        if (player.PlayerType == PlayerType::You) continue;
        player.AvatarID = DrawName("common_avatar_00", Avatars);
        player.FrameID = DrawName("common_avatar_10", Frames);
        // Abilities are drawn without replacement, so the list needs at least one entry per
        // opponent.
        const auto ability = abilities.begin() + RewardRandom().Below(int(abilities.size()));
        player.Ability = *ability;
        abilities.erase(ability);
    }
}

std::vector<RacePlayer> RaceRound::GetRankingPlayers() const {
    std::vector<RacePlayer> players = RacePlayers;
    std::ranges::sort(players, {}, &RacePlayer::Ranking);
    return players;
}

const RacePlayer* RaceRound::GetRacePlayerRanking(int ranking) const {
    return FindRacer(RacePlayers, &RacePlayer::Ranking, ranking);
}

const RacePlayer* RaceRound::GetRacePlayerRankingDisplayAlert(int ranking) const {
    return FindRacer(RacePlayers, &RacePlayer::RankingDisplayAlert, ranking);
}

int RaceRound::Return1stTrackId() const {
    const RacePlayer* leader = GetRacePlayerRanking(1);
    return leader ? leader->RaceTrackID : 0;
}

int RaceRound::GetLevels() const {
    if (Type == RaceChallengeType::None || RoundId < 0) return 0;
    const auto& goals =
        ConfigMgr::Get<RaceConf>().GetArray(Type == RaceChallengeType::AirShip ? RaceConfig::EveryRoundLevelsInAirShip
                                                                               : RaceConfig::EveryRoundLevelsInBalloon);
    // Rounds 1, 2 and 3 use entries 0, 1 and 2, and later rounds stay on 2. A shorter table
    // repeats its last goal: round 5 with two goals uses entry 1.
    const size_t index = size_t(std::clamp(RoundId, 1, 3) - 1);
    return goals.empty() ? 0 : goals[std::min(index, goals.size() - 1)];
}

// Over when the player reaches the goal or the winning places are taken: three finishers in an
// airship race, one in a balloon race.
bool RaceRound::IsFinished() const {
    return GetRacePlayerYou().IsFinished || std::ranges::count(RacePlayers, true, &RacePlayer::IsFinished) >= Winners();
}

// Finishing isn't enough. Several racers can reach the goal in the same step, and the player may
// then rank below the winning places.
bool RaceRound::IsWin() const {
    return GetRacePlayerYou().IsFinished && GetRacePlayerYou().Ranking <= Winners();
}

bool RaceRound::IsSynedAlert() const {
    return std::ranges::all_of(RacePlayers, &RacePlayer::isSynedAlert);
}

bool RaceRound::HasNewPlayerFinishedAlert() const {
    return std::ranges::any_of(RacePlayers,
                               [](const RacePlayer& player) { return player.IsFinished && !player.isSynedAlert(); });
}

// Looks at moves into, out of or within the winning places. With three winners, going from 4 to 3
// counts, but from 4 to 5 doesn't.
bool RaceRound::IsRankingBoxDisplayChanged() const {
    return std::ranges::any_of(RacePlayers, [this](const RacePlayer& player) {
        return player.Ranking != player.RankingDisplayAlert &&
               std::min(player.Ranking, player.RankingDisplayAlert) <= Winners();
    });
}

void RaceRound::LevelEnded(bool isFailed, bool ignoreTimeCheck) {
    LogHelp::LogDebug(LogLabel::System, "LevelEnded");
    if (IsFinished()) return LogHelp::LogDebug(LogLabel::System, "IsFinished");
    Advance([=](RacePlayer& player, int goal) { player.LevelEnded(isFailed, goal, ignoreTimeCheck); });
}

void RaceRound::CheckLevelProgress() {
    Advance([](RacePlayer& player, int goal) {
        if (!player.CheckLevelProgress(goal)) return;
        LogHelp::LogDebug(LogLabel::System, "PlayID:{},progressChanged = true; Level:{}", player.RaceTrackID,
                          player.Levels);
    });
}

void RaceRound::GmPlayerLevelEnded() {
    Advance([](RacePlayer& player, int goal) {
        if (player.PlayerType == PlayerType::You) player.doLevelEnded(false, goal);
    });
}

void RaceRound::GmLastAILevelEnded() {
    // The number of unfinished racers serves as a track number: with five running it is track 5,
    // and once that one has finished, track 4.
    const auto track = std::ranges::count(RacePlayers, false, &RacePlayer::IsFinished);
    Advance([track](RacePlayer& player, int goal) {
        if (player.RaceTrackID == track) player.doLevelEnded(false, goal);
    });
}

// Runs `step` for the unfinished racers in random order, then ranks them below those who had finished before.
template <class Step>
void RaceRound::Advance(Step step) {
    if (IsFinished()) return;
    // Collected before the step, so racers who finish during it are still ranked below. The
    // pointers lead into RacePlayers, so a step must not add or remove racers.
    std::vector<RacePlayer*> running;
    for (RacePlayer& player : RacePlayers) {
        if (!player.IsFinished) running.push_back(&player);
    }
    const int goal = GetLevels();
    for (RacePlayer* player : RandomPlayers(running)) step(*player, goal);
    // If two had finished before, three are running and ranks start at 5 - 3 + 1 = 3. Earlier
    // finishers keep ranks 1 and 2.
    CheckPlayerRankings(running, RaceConfig::MaxPlayers - int(running.size()) + 1);
}

std::vector<RacePlayer*> RaceRound::RandomPlayers(std::vector<RacePlayer*> players) {
    // Swaps each position with a random one from itself to the end. Writing i + 1 < size() instead
    // of subtracting from the size keeps an empty list from wrapping around.
    for (size_t i = 0; i + 1 < players.size(); i++) {
        std::swap(players[i], players[i + size_t(RewardRandom().Below(int(players.size() - i)))]);
    }
    return players;
}

void RaceRound::CheckPlayerRankings(std::vector<RacePlayer*> players, int rankingBegin) {
    std::ranges::sort(players, [](const RacePlayer* a, const RacePlayer* b) {
        // On equal levels the racer who was ahead stays ahead, so drawing level doesn't overtake.
        // Old ranks 1, 2 and 3 with levels 3, 3 and 4 become 2, 3 and 1.
        return a->Levels != b->Levels ? a->Levels > b->Levels : a->Ranking < b->Ranking;
    });
    for (RacePlayer* player : players) player->Ranking = rankingBegin++;
}
