#include "events/race/race_module.h"

#include <algorithm>
#include <map>

#include "core/time_util.h"
#include "core/vl_date_online.h"
#include "engine/base/random.h"
#include "engine/scene/world.h"
#include "events/race/race_ai_help.h"
#include "foundation/app_life_cycle.h"
#include "foundation/saves/user_module.h"
#include "inventory/prop_module.h"
#include "services/local/local_sdks.h"
#include "support/player_test.h"
#include "support/recorded_reports.h"

namespace {

using enum RaceChallengeType;
using Ints = std::vector<int>;
constexpr int64_t Hour = 3600, Day = 24 * Hour;

class Race : public PlayerTest {
protected:
    Race() { DataManager::Get<UserModule>().Level = 24; }
    ~Race() override { World::Reset(); }

    RaceModule& race() { return DataManager::Get<RaceModule>(); }
    RacePlayer& player(int track) { return race().RaceRound.RacePlayers[size_t(track - 1)]; }
    void Join(RaceChallengeType type, int round = 1) {
        race().JoinNum = type == AirShip ? 0 : 1;
        race().OpenNewRace();
        race().JoinNextRace();
        race().RaceRound.RoundId = race().Round = round;
        for (int track = 2; track <= 5; track++) Rest(track);
    }
    void Rest(int track) { player(track).LevelEndedTimeLocal = TimeUtil::Now(); }  // no turn for a minute
    void SetStanding(int track, int levels, int ranking) {
        player(track).Levels = levels;
        player(track).Ranking = ranking;
    }
    Ints Rankings() {
        Ints rankings;
        for (const RacePlayer& each : race().RaceRound.RacePlayers) rankings.push_back(each.Ranking);
        return rankings;
    }
    void SyncServerTime() {
        VLDateOnline::UpdateServerTime(1);
        World::RunFrame(0.05);
    }

    RecordedReports reports;
};

TEST_F(Race, PeriodsEndAtMidnightAndTheVariantsAlternate) {
    const int64_t midnight = TimeUtil::Today();
    clock->utcMilliseconds = (midnight + 10 * Hour) * 1000;
    DataManager::Get<UserModule>().Level = 23;
    race().OpenNewRace();
    EXPECT_FALSE(race().IsOpen());
    DataManager::Get<UserModule>().Level = 24;
    race().OpenNewRace();
    EXPECT_EQ(race().OpenType, AirShip);
    EXPECT_EQ(race().EndDate, midnight + 3 * Day);
    EXPECT_EQ(race().GetEndDate(), race().EndDate);
    clock->Advance(double(race().EndDate - TimeUtil::Now()));
    EXPECT_FALSE(race().IsFinished());
    clock->Advance(1);
    EXPECT_TRUE(race().IsFinished());
    race().FinishThisRace();
    EXPECT_EQ(race().GetEndDate(), 0);
    clock->Advance(double(Day - 2));
    EXPECT_FALSE(race().IsCanOpen()) << "it pauses for a day";
    clock->Advance(1);
    DataManager::Get<UserModule>().Save();
    Restart();
    clock->utcMilliseconds = (TimeUtil::Today() + 10 * Hour) * 1000;
    SetRemoteValues(Value::Map{{"gameinfo_race_duration", 1800}});
    race().OpenNewRace();
    EXPECT_EQ(race().OpenType, Balloon);
    EXPECT_EQ(race().EndDate, TimeUtil::Now() + 1800);
    clock->Advance(-11);
    EXPECT_TRUE(race().IsExpired()) << "the clock was set back";
}

TEST_F(Race, LostRoundsComeAgainAndPrizesAreTakenFirst) {
    Join(AirShip);
    for (const int track : {2, 3, 4}) player(track).IsFinished = true;
    EXPECT_FALSE(race().IsInRaceRound());
    race().RoundLevelEnded(false);
    EXPECT_EQ(player(1).Levels, 0) << "the round is over";
    race().JoinNextRace();
    EXPECT_EQ(race().Round, 1);
    EXPECT_EQ(race().LoseNum, 1);

    player(1).IsFinished = true;
    player(1).Ranking = 3;
    race().JoinNextRace();
    EXPECT_EQ(race().Round, 1) << "the prize is unclaimed";
    race().EndDate = race().BeginDate = 1;
    EXPECT_FALSE(race().IsFinished()) << "an unclaimed prize keeps the race open";
    const auto& inventory = DataManager::Get<PropModule>();
    const int gold = inventory.GetPropNum(PropID::Gold);
    const RewardList prize = race().ClaimRewards();
    EXPECT_EQ(prize, RaceAIHelp::GetRewards(AirShip, 1, 3));
    EXPECT_EQ(inventory.GetPropNum(PropID::Gold), gold + prize[0].count);
    EXPECT_TRUE(race().ClaimRewards().empty());
    EXPECT_TRUE(race().IsFinished());
    race().JoinNextRace();
    EXPECT_EQ(race().Round, 2);
    EXPECT_EQ(race().WinNum, 1);
}

TEST_F(Race, RanksGoByLevelsThenByPreviousRank) {
    Join(AirShip);
    SetStanding(1, 4, 2);
    SetStanding(2, 5, 1);
    player(2).IsFinished = true;
    SetStanding(3, 3, 5);
    SetStanding(4, 4, 3);
    SetStanding(5, 3, 4);
    race().RoundLevelEnded(true);
    EXPECT_EQ(Rankings(), (Ints{2, 1, 5, 3, 4}));
    EXPECT_EQ(player(1).Levels, 4) << "an airship keeps its progress";
    race().RoundLevelEnded(false);
    EXPECT_TRUE(race().HasRewardToClaim());
    EXPECT_EQ(Rankings(), (Ints{2, 1, 5, 3, 4}));
}

TEST_F(Race, BalloonsFallAndOnlyTheFirstWins) {
    Join(Balloon);
    race().RoundLevelEnded(false);
    race().RoundLevelEnded(false);
    EXPECT_EQ(player(1).Levels, 2);
    race().RoundLevelEnded(true);
    EXPECT_EQ(player(1).Levels, 0);
    EXPECT_EQ(player(1).LevelsFailbackAlert, 2);
    EXPECT_FALSE(race().RaceRound.IsSynedAlert());
    player(4).IsFinished = true;
    player(4).Ranking = 1;
    EXPECT_TRUE(race().RaceRound.IsFinished());
    EXPECT_FALSE(race().RaceRound.IsWin());
}

TEST_F(Race, ThePlaceholderRoundHasFiveDistinctRacers) {
    EXPECT_EQ(Rankings(), (Ints{1, 2, 3, 4, 5}));
    EXPECT_EQ(player(5).PlayerType, PlayerType::NPC);
    EXPECT_EQ(player(5).RaceTrackID, 5);
    race().OpenNewRace();
    EXPECT_FALSE(race().RaceRound.IsJoined());
    const auto isDrawn = [](const RacePlayer& each) { return each.AvatarID != RacePlayer().AvatarID; };
    EXPECT_TRUE(std::ranges::any_of(race().RaceRound.RacePlayers, isDrawn));
}

TEST_F(Race, ARoundKnowsWhatTheScreenHasNotShown) {
    SyncServerTime();
    Join(AirShip);
    const RaceRound& round = race().RaceRound;
    race().RaceRound.GmLastAILevelEnded();
    EXPECT_EQ(round.Return1stTrackId(), 5);
    EXPECT_EQ(round.GetRacePlayerRankingDisplayAlert(1)->RaceTrackID, 1);
    EXPECT_EQ(round.GetRankingPlayers()[1].RaceTrackID, 1);
    EXPECT_TRUE(round.IsRankingBoxDisplayChanged());
    EXPECT_FALSE(round.HasNewPlayerFinishedAlert());
    for (int level = 0; level < round.GetLevels(); level++) {
        EXPECT_EQ(RaceAIHelp::IsShowAirShipTip(), level == round.GetLevels() - 3);
        race().RoundLevelEnded(false);
    }
    EXPECT_TRUE(round.HasNewPlayerFinishedAlert());
    EXPECT_EQ(player(1).LevelEndedTime, UtcTimeUtil::Now());
}

TEST_F(Race, QuittingTheGameInALevelCountsAsALoss) {
    race().WaitUpdateData();
    EXPECT_FALSE(race().IsWaitUpdateData) << "no round is joined";
    Join(Balloon);
    race().RoundLevelEnded(false);
    race().WaitUpdateData();
    Restart();
    EXPECT_EQ(player(1).Levels, 1);
    AppLifeCycle::Enter(AppPhase::OnDataReadyOK);
    EXPECT_EQ(player(1).Levels, 0);
    EXPECT_FALSE(race().IsWaitUpdateData);
}

TEST_F(Race, TheEndEventIsSentOnce) {
    Join(AirShip, 2);
    player(1).Levels = 3;
    race().FinishThisRace();
    EXPECT_EQ(reports.events.back().key, "qz_race_end");
    EXPECT_EQ(
        reports.events.back().value,
        Value(Value::Map{
            {"race_open_type", 1}, {"race_open_round", 2}, {"race_player_ranking", 0}, {"race_player_levels", 3}}));
    race().EndDate = 0;
    Join(AirShip);
    player(1).IsFinished = true;
    const size_t known = reports.events.size();
    race().FinishThisRace();
    EXPECT_EQ(reports.events.size(), known) << "the race screen has already sent the event";
}

TEST_F(Race, OpponentsPlayWhileTimePasses) {
    SyncServerTime();
    const struct {
        RacePlayerAbility ability;
        int levels;  // of 10
        int64_t passed;
        int played;
    } cases[] = {{RacePlayerAbility::Expert, 3, 3600, 0}, {RacePlayerAbility::Expert, 3, 3601, 2},
                 {RacePlayerAbility::Expert, 4, 3601, 0}, {RacePlayerAbility::Expert, 4, 5401, 2},
                 {RacePlayerAbility::Bad, 3, 90000, 1},   {RacePlayerAbility(7), 3, 90000, 0}};
    for (const auto& [ability, levels, passed, played] : cases) {
        RacePlayer opponent{.Levels = levels, .Ability = ability, .LevelEndedTime = UtcTimeUtil::Now() - passed};
        EXPECT_EQ(RaceAIHelp::GetLevelNumFromEndedTime(opponent, 10), played) << int(ability) << " " << passed;
    }
    Join(AirShip);
    race().RoundCheckLevelProgress();
    clock->Advance(double(Day));
    race().RoundCheckLevelProgress();
    int levels = 0;
    for (int track = 2; track <= 5; track++) levels += player(track).Levels;
    EXPECT_GT(levels, 0);
    EXPECT_LE(levels, 8);
    EXPECT_EQ(player(1).Levels, 0);
}

TEST_F(Race, OpponentsTakeATurnAMinuteAndMakeUpMissedOnes) {
    Join(AirShip);
    RacePlayer& opponent = player(2);
    opponent.Ability = RacePlayerAbility(7);  // never fails, never misses, makes nothing up
    opponent.LevelEndedTimeLocal = 0;
    opponent.MissLevelNum = 2;
    race().RoundLevelEnded(true);
    EXPECT_EQ(opponent.Levels, 1);
    EXPECT_EQ(opponent.MissLevelNum, 0);
    clock->Advance(59);
    race().RoundLevelEnded(true);
    EXPECT_EQ(opponent.Levels, 1);
    clock->Advance(1);
    race().RoundLevelEnded(true);
    EXPECT_EQ(opponent.Levels, 2);
    opponent.RoundId = 4;
    clock->Advance(30);
    race().RoundLevelEnded(true);
    EXPECT_EQ(opponent.Levels, 3);
}

TEST_F(Race, WinningBringsStrongerOpponents) {
    using Shares = std::array<double, 5>;  // of all four, by ability
    const struct {
        RaceChallengeType type;
        int won, lost;
        Shares shares;
    } cases[] = {
        {AirShip, 0, 0, {0, 0.03, 0.97 / 3, 0.97 / 3, 0.97 / 3}},
        {AirShip, 0, 1, {0, 0.005, 0.1, 0.4475, 0.4475}},
        {AirShip, 1, 0, {0.03, 0.1, 0.29, 0.29, 0.29}},
        {AirShip, 1, 3, {0.01, 0.05, 0.94 / 3, 0.94 / 3, 0.94 / 3}},
        {AirShip, 2, 0, {0.4, 0.15, 0.15, 0.15, 0.15}},
        {AirShip, 2, 5, {0.06, 0.3, 0.213, 0.213, 0.213}},
        {Balloon, 2, 10, {0.0245, 0.11, 0.405, 0.23, 0.23}},
    };
    constexpr int Rounds = 20000;
    for (const auto& [type, won, lost, shares] : cases) {
        Shares drawn{};
        for (int i = 0; i < Rounds; i++) {
            const auto abilities = RaceAIHelp::CreatePlayerAbility(type, won, lost);
            ASSERT_EQ(abilities.size(), 4u);
            for (const auto ability : abilities) drawn[size_t(ability)] += 0.25 / Rounds;
        }
        for (size_t i = 0; i < shares.size(); i++) EXPECT_NEAR(drawn[i], shares[i], 0.01) << won << lost << " " << i;
    }
}

TEST_F(Race, PrizesRepeatEveryThreeRounds) {
    const auto same = [](RaceChallengeType type, int round, int other, int rank) {
        return RaceAIHelp::GetRewards(type, round, rank) == RaceAIHelp::GetRewards(type, other, rank);
    };
    for (const auto type : {AirShip, Balloon}) {
        for (int round = 3; round <= 5; round++) {
            EXPECT_TRUE(same(type, round, round + 3, 1)) << round;
            EXPECT_FALSE(same(type, round, round + 1, 1)) << round;
        }
        for (int rank = 1; rank <= 5; rank++) {
            const int ranks = type == AirShip ? 3 : 1;
            EXPECT_EQ(RaceAIHelp::GetRewards(type, 7, rank).empty(), rank > ranks);
        }
    }
    EXPECT_EQ(RaceAIHelp::GetRewards(AirShip, 4, 2), ParseRewards(Ints{1, 75, 50, 1}));
    EXPECT_EQ(RaceAIHelp::GetRewards(Balloon, 5, 1), ParseRewards(Ints{1, 140, 61, 1}));
}

}  // namespace
