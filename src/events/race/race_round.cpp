#include "events/race/race_round.h"

#include <algorithm>

#include "engine/base/random.h"
#include "events/race/race_ai_help.h"
#include "events/race/race_conf.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "foundation/user_module.h"

namespace {

constexpr int Avatars = 9, Frames = 6;  // that opponents choose from

std::string Draw(const char* beginning, int count) {
    return beginning + std::to_string(1 + RewardRandom().Below(count));
}

}  // namespace

std::string RacePlayer::GetAvatarID() const {
    return PlayerType == PlayerType::You ? DataManager::Get<UserModule>().GetPlayerAvatar() : AvatarID;
}

std::string RacePlayer::GetFrameID() const {
    return PlayerType == PlayerType::You ? DataManager::Get<UserModule>().GetPlayerFrame() : FrameID;
}

bool RacePlayer::IsSynedAlert() const {
    return Ranking == RankingDisplayAlert && Levels == LevelsDisplayAlert && LevelsFailbackAlert == 0;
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

bool RacePlayer::DoLevelEnded(bool isFailed, int goal) {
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

// --- The round

RaceRound RaceRound::Make(RaceChallengeType type, int roundId, int winNum, int loseNum) {
    RaceRound round;
    round.Type = type;
    round.RoundId = roundId;
    std::vector<RacePlayerAbility> abilities = RaceAIHelp::CreatePlayerAbility(type, winNum, loseNum);
    for (int track = 1; track <= MaxPlayers; track++) {
        RacePlayer& player = round.RacePlayers[size_t(track - 1)];
        player.RaceType = type;
        player.RoundId = roundId;
        player.RaceTrackID = player.Ranking = track;
        if (track > 1) {
            player.PlayerType = PlayerType::NPC;
            player.AvatarID = Draw("common_avatar_00", Avatars);
            player.FrameID = Draw("common_avatar_10", Frames);
            const auto ability = abilities.begin() + RewardRandom().Below(int(abilities.size()));
            player.Ability = *ability;
            abilities.erase(ability);
        }
        player.SynAlert();
        player.SynItem();
    }
    return round;
}

int RaceRound::GetLevels() const {
    if (Type == RaceChallengeType::None) return 0;
    const auto goals =
        ConfigMgr::Get<RaceConf>().GetArray(Type == RaceChallengeType::AirShip ? RaceConfig::EveryRoundLevelsInAirShip
                                                                               : RaceConfig::EveryRoundLevelsInBalloon);
    return goals.empty() ? 0 : goals[size_t(std::clamp(RoundId, 1, int(goals.size())) - 1)];
}

bool RaceRound::IsFinished() const {
    return GetRacePlayerYou().IsFinished || std::ranges::count(RacePlayers, true, &RacePlayer::IsFinished) >= Winners();
}

bool RaceRound::IsWin() const {
    return GetRacePlayerYou().IsFinished && GetRacePlayerYou().Ranking <= Winners();
}

bool RaceRound::IsSynedAlert() const {
    return std::ranges::all_of(RacePlayers, &RacePlayer::IsSynedAlert);
}

void RaceRound::LevelEnded(bool isFailed) {
    Advance([isFailed](RacePlayer& player, int goal) {
        return player.PlayerType == PlayerType::You ? player.DoLevelEnded(isFailed, goal)
                                                    : RaceAIHelp::PlayTurn(player, goal);
    });
}

void RaceRound::CheckLevelProgress() {
    Advance([](RacePlayer& player, int goal) {
        return player.PlayerType == PlayerType::NPC && RaceAIHelp::CatchUp(player, goal);
    });
}

// Who has finished keeps the place, the others share those below; who was ahead stays ahead of the same number.
template <class Step>
void RaceRound::Advance(Step step) {
    if (IsFinished()) return;
    std::vector<RacePlayer*> running;
    for (RacePlayer& player : RacePlayers) {
        if (!player.IsFinished) running.push_back(&player);
    }
    int place = MaxPlayers - int(running.size());
    const int goal = GetLevels();
    for (RacePlayer* player : running) step(*player, goal);
    std::ranges::sort(running, [](const RacePlayer* a, const RacePlayer* b) {
        return a->Levels != b->Levels ? a->Levels > b->Levels : a->Ranking < b->Ranking;
    });
    for (RacePlayer* player : running) player->Ranking = ++place;
}
