/*
 * Keeps the saved state of the race event and moves it from stage to stage. CheckOpen starts a
 * race by setting its type and dates, JoinNextRace puts a new round in RaceRound, and
 * RoundLevelEnded and RoundCheckLevelProgress pass level results and elapsed time on to that
 * round. ClaimRewards pays out a won round, which must happen before the next one can be joined.
 * FinishThisRace clears the race but leaves EndDate for the cooldown. The free functions near the
 * end turn level starts and results into calls on the saved record.
 */
#include "events/race/race_module.h"

#include "core/log_help.h"
#include "core/time_util.h"
#include "core/vl_string.h"
#include "events/install.h"
#include "events/race/race_ai_help.h"
#include "events/race/race_conf.h"
#include "foundation/analytics/ta_manager.h"
#include "foundation/player_avatar_helper.h"
#include "foundation/remote_config/fire_base_helper.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/saved_fields.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/global_config.h"
#include "inventory/prop_module.h"
#include "level/run/game_data_mgr.h"

namespace {

const RegisterRecord<RaceModule> RaceModuleRecord(RecordOwner::Player, 13);

constexpr int64_t ClockSlack = 10;  // seconds that the device's clock may go back

// A remote value wins if it is above 0; zero or a negative number falls back to the local table.
int64_t RemoteSeconds(const char* key, const char* fallbackKey) {
    const int64_t seconds = FireBaseHelper::Instance().GetIntValue(key);
    return seconds > 0 ? seconds : VLString::IntValue(ConfigMgr::Get<RaceConf>().GetNum(fallbackKey));
}

}  // namespace

std::string RaceModule::GetKey() const {
    return GlobalConfig::RaceDBName;
}

void RaceModule::InitDefaultData() {
    SavedFields::InitDefaultData();
    RaceRound = RaceRound::Placeholder();
}

// Brings loaded numbers back into the range the rest of the code relies on: ranks from 1 to
// MaxPlayers, since they index medals and name rows, and level counts of at least 0. An unknown
// avatar or frame becomes the default of a new RacePlayer.
void RaceModule::Validate() {
    for (RacePlayer& player : RaceRound.RacePlayers) {
        for (int* rank : {&player.Ranking, &player.RankingDisplayAlert, &player.RankingDisplayItem}) {
            Limit(*rank, 1, RaceConfig::MaxPlayers);
        }
        for (int* levels : {&player.Levels, &player.LevelsDisplayAlert, &player.LevelsDisplayItem}) Limit(*levels, 0);
        if (!PlayerAvatarHelper::IsAvatar(player.AvatarID)) player.AvatarID = RacePlayer().AvatarID;
        if (!PlayerAvatarHelper::IsFrame(player.FrameID)) player.FrameID = RacePlayer().FrameID;
    }
}

std::string RaceModule::Read(const Value& from) {
    std::string problem = SavedFields::Read(from);
    // GetRacePlayerYou takes the first racer without a check, so a list of the wrong length is
    // replaced by a default round. Its RoundId is 0, which means that no round is joined.
    if (RaceRound.RacePlayers.size() != RaceConfig::MaxPlayers) RaceRound = {};
    return problem;
}

// --- The event period

bool RaceModule::IsConfigEnable() const {
    return User().Level >= RaceAIHelp::GetRaceStartLevel();
}

int64_t RaceModule::GetCoolTimeSeconds() {
    return RemoteSeconds(RemoteGameInfo::RaceCoolTime, RaceConfig::RaceCoolTime);
}

// The cooldown runs from the planned end, not from the moment the race was closed. With EndDate
// 1000 and a cooldown of 600 seconds, it is over at 1600. EndDate 0 means that there is nothing to
// wait for.
bool RaceModule::IsInCoolTime() const {
    return !IsOpen() && EndDate != 0 && TimeUtil::Now() - EndDate < GetCoolTimeSeconds();
}

// A race of whole days ends at midnight.
int64_t RaceModule::GetDurationSeconds() {
    // The part of today that has passed counts towards the length. Two days (172800 s) opened at
    // 10:00 (36000 s) leave 136800 s, which ends at midnight after tomorrow. A length shorter than
    // the time since midnight is kept whole, as the difference would be negative.
    const int64_t length = RemoteSeconds(RemoteGameInfo::RaceDuration, RaceConfig::RaceDuration);
    const int64_t today = TimeUtil::TodayToNow();
    return length < today ? length : length - today;
}

int64_t RaceModule::GetLeftTime() const {
    return std::max<int64_t>(GetEndDate() - TimeUtil::Now(), 0);
}

// Must agree with CheckType, which runs after JoinNum has been raised. With JoinNum 2 this returns
// AirShip; opening makes it 3, which is odd, and CheckType picks AirShip too.
RaceChallengeType RaceModule::NextType() const {
    return JoinNum % 2 == 0 ? RaceChallengeType::AirShip : RaceChallengeType::Balloon;
}

int64_t RaceModule::GetEndDate() const {
    return IsOpen() && TimeUtil::Now() >= BeginDate - ClockSlack ? int64_t(EndDate) : 0;
}

// A clock set back more than ClockSlack before the start also counts as expired, so turning back
// the time doesn't prolong a race.
bool RaceModule::IsExpired() const {
    const int64_t now = TimeUtil::Now();
    return now > EndDate || now < BeginDate - ClockSlack;
}

// An unclaimed prize keeps the round current, so JoinNextRace can't replace it before it is paid.
bool RaceModule::IsInRaceRound() const {
    return IsOpen() && RaceRound.IsJoined() && (!RaceRound.IsFinished() || RaceRound.HasRewardToClaim());
}

void RaceModule::CheckType() {
    OpenType = JoinNum % 2 == 1 || JoinNum == 0 ? RaceChallengeType::AirShip : RaceChallengeType::Balloon;
    LogHelp::LogDebug(LogLabel::System, "CheckType:{}", IsAirShip() ? "AirShip" : "Balloon");
}

void RaceModule::OpenNewRace() {
    if (!IsOpen()) CheckOpen();
}

void RaceModule::CheckOpen() {
    if (!IsCanOpen()) return;
    // CheckType reads the raised count, and EndDate is built on BeginDate, so these steps must
    // stay in this order.
    JoinNum++;
    CheckType();
    BeginDate = TimeUtil::Now();
    EndDate = BeginDate + GetDurationSeconds();
    LogHelp::LogDebug(LogLabel::System, "Save Round = null!!!!");
    ResetRounds();
}

void RaceModule::FinishThisRace() {
    // The report reads OpenType, Round and the racers, so it has to come before they are reset
    // below.
    if (!RaceRound.IsFinished() || !RaceRound.IsSynedAlert()) TARaceRoundEnd();  // otherwise the race screen sent it
    LogHelp::LogDebug(LogLabel::System, "FinishThisRace!!!");
    OpenType = RaceChallengeType::None;
    ResetRounds();
}

// --- Rounds

void RaceModule::ResetRounds() {
    // JoinNum is left alone, as it decides the type of the next race. The placeholder's RoundId 0
    // makes the next join start at round 1.
    DisplayNumToClose = WinNum = LoseNum = Round = 0;
    Store(RaceRound, RaceRound::Placeholder());
}

// The result of the old round is counted here, before RaceRound is overwritten. A win moves on and
// a loss repeats the same round: after winning round 1 and losing round 2, the new round is 2 with
// WinNum 1 and LoseNum 1.
void RaceModule::JoinNextRace() {
    if (!IsOpen() || IsInRaceRound()) return;
    if (!RaceRound.IsJoined()) {
        Round = 1;
    } else if (RaceRound.IsWin()) {
        WinNum++;
        Round++;
    } else {
        LoseNum++;
    }
    RaceRound = RaceRound::Make(OpenType, Round, WinNum, LoseNum);
    TARaceRoundStart();
    Save();
}

void RaceModule::TARaceRoundStart() const {
    LogHelp::LogDebug(LogLabel::System, "TARaceRoundStart!!!!");
    TAManager::RaceStart(OpenType, Round);
}

void RaceModule::TARaceRoundEnd() const {
    const RacePlayer& player = RaceRound.GetRacePlayerYou();
    LogHelp::LogDebug(LogLabel::System, "TARaceRoundEnd!!!!{}", player.IsFinished ? "" : " Player No Finished");
    // A racer who hasn't reached the goal is reported with rank 0, whatever their current place.
    TAManager::RaceEnd(OpenType, Round, player.IsFinished ? player.Ranking : 0, player.Levels);
}

void RaceModule::WaitUpdateData() {
    LogHelp::LogDebug(LogLabel::System, "WaitUpdateData!!!!");
    if (!RaceRound.IsJoined()) return;
    // Saved at once, so that a level cut off by closing the game can still be recognised later and
    // counted as lost by CloseAbandonedRaceLevel.
    IsWaitUpdateData = true;
    Save();
}

void RaceModule::RoundLevelEnded(bool isFailed, bool ignoreTimeCheck) {
    LogHelp::LogDebug(LogLabel::System, "RoundLevelEnded!!!");
    if (!RaceRound.IsJoined()) return LogHelp::LogDebug(LogLabel::System, "this.RaceRound == null");
    IsWaitUpdateData = false;
    RaceRound.LevelEnded(isFailed, ignoreTimeCheck);
    Save();
}

void RaceModule::RoundCheckLevelProgress() {
    if (!RaceRound.IsJoined()) return;
    RaceRound.CheckLevelProgress();
    Save();
}

RewardList RaceModule::ClaimRewards() {
    if (!HasRewardToClaim()) return {};
    const RewardList rewards = RaceAIHelp::GetCurRewards(RaceRound.GetRacePlayerYou());
    // The claim is recorded before the rewards are added, so a repeated call finds nothing to
    // claim and returns an empty list.
    RoundRewardClaimed();
    Inventory().AddRewards(rewards);
    TAManager::AttireCoinsChanged({TAAttireCoinBonus::Race, PropModule::ReturnAttireCoinsNum(rewards)});
    return rewards;
}

void RaceModule::SynAlert(size_t player) {
    RaceRound.RacePlayers[player].SynAlert();
}

void RaceModule::AllPlayerSynItem() {
    LogHelp::LogDebug(LogLabel::System, "AllPlayerSynItem");
    if (!RaceRound.IsJoined()) return;
    for (RacePlayer& player : RaceRound.RacePlayers) player.SynItem();
    Save();
}

void RaceModule::GmSetAiLevelTime(int64_t seconds) {
    const int64_t ended = TimeUtil::Now() - seconds;
    for (RacePlayer& player : RaceRound.RacePlayers) {
        if (player.PlayerType == PlayerType::NPC && ended >= 0) player.LevelEndedTime = ended;
    }
    RoundCheckLevelProgress();
}

// IsFinished stays false while a prize is unclaimed, so an expired race waits for the player to
// collect it.
void FinishExpiredRace() {
    if (Race().IsFinished()) Race().FinishThisRace();
}

void CloseAbandonedRaceLevel() {
    if (Race().IsWaitUpdateData) Race().RoundLevelEnded(true);
}

void BeginRaceLevel(GameDataMgr&) {
    if (Race().IsOpen()) Race().WaitUpdateData();
}

void CountRaceWin(GameDataMgr&) {
    Race().RoundLevelEnded(false);
}

void CountRaceLoss(GameDataMgr&) {
    Race().RoundLevelEnded(true);
}

RaceModule& Race() {
    return DataManager::Get<RaceModule>();
}

void RaceModule::GmOpenRace(RaceChallengeType type) {
    if (IsOpen()) FinishThisRace();
    // One extra step of JoinNum flips which type comes next. Clearing EndDate lifts the cooldown,
    // but the player's level must still be high enough for the race to open.
    if (NextType() != type) JoinNum++;
    EndDate = 0;
    OpenNewRace();
}

void RaceModule::GmOpenRaceInRound(RaceChallengeType type, int round) {
    GmOpenRace(type);
    if (!IsOpen()) return;
    Round = round;
    // Acts as if the earlier rounds were all won: round 3 gives WinNum 2 and no losses.
    WinNum = round - 1;
    Store(RaceRound, ::RaceRound::Make(type, round, WinNum, 0));
}

void RaceModule::GmLastAiAddLevel() {
    if (!RaceRound.IsJoined()) return;
    RaceRound.GmLastAILevelEnded();
    Save();
}

void RaceModule::GmSetTimeToCloseRace(int seconds) {
    Store(EndDate, TimeUtil::Now() + seconds);
}
