#include "events/race/race_module.h"

#include <algorithm>

#include "core/time_util.h"
#include "core/vl_date_online.h"
#include "engine/scene/world.h"
#include "events/race/race_ai_help.h"
#include "events/race/race_conf.h"
#include "foundation/app_life_cycle.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "inventory/prop_module.h"
#include "services/local/local_sdks.h"
#include "support/player_test.h"
#include "support/recorded_reports.h"

namespace {

using enum RaceChallengeType;
using Ints = std::vector<int>;
constexpr int64_t Hour = 3600, Day = 24 * Hour;

class Races : public PlayerTest {
protected:
    Races() { User().Level = 24; }
    ~Races() override { World::Reset(); }

    RacePlayer& player(int track) { return Race().RaceRound.RacePlayers[size_t(track - 1)]; }
    void Join(RaceChallengeType type, int round = 1) {
        Race().JoinNum = type == AirShip ? 0 : 1;
        Race().OpenNewRace();
        Race().JoinNextRace();
        Race().RaceRound.RoundId = Race().Round = round;
        for (int track = 2; track <= 5; track++) Rest(track);
    }
    void Rest(int track) { player(track).LevelEndedTimeLocal = TimeUtil::Now(); }  // no turn for a minute
    void SetStanding(int track, int levels, int ranking) {
        player(track).Levels = levels;
        player(track).Ranking = ranking;
    }
    Ints Rankings() {
        Ints rankings;
        for (const RacePlayer& each : Race().RaceRound.RacePlayers) rankings.push_back(each.Ranking);
        return rankings;
    }
    void SyncServerTime() {
        VLDateOnline::UpdateServerTime(1);
        World::RunFrame(0.05);
    }

    RecordedReports reports;
};

TEST_F(Races, PeriodsEndAtMidnightAndTheVariantsAlternate) {
    const int64_t midnight = TimeUtil::Today();
    clock->utcMilliseconds = (midnight + 10 * Hour) * 1000;
    User().Level = 23;
    Race().OpenNewRace();
    EXPECT_FALSE(Race().IsOpen());
    User().Level = 24;
    Race().OpenNewRace();
    EXPECT_EQ(Race().OpenType, AirShip);
    EXPECT_EQ(Race().EndDate, midnight + 3 * Day);
    EXPECT_EQ(Race().GetEndDate(), Race().EndDate);
    clock->Advance(double(Race().EndDate - TimeUtil::Now()));
    EXPECT_FALSE(Race().IsFinished());
    clock->Advance(1);
    EXPECT_TRUE(Race().IsFinished());
    Race().FinishThisRace();
    EXPECT_EQ(Race().GetEndDate(), 0);
    clock->Advance(double(Day - 2));
    EXPECT_FALSE(Race().IsCanOpen()) << "it pauses for a day";
    clock->Advance(1);
    User().Save();
    Restart();
    clock->utcMilliseconds = (TimeUtil::Today() + 10 * Hour) * 1000;
    SetRemoteValues(Value::Map{{"gameinfo_race_duration", 1800}});
    Race().OpenNewRace();
    EXPECT_EQ(Race().OpenType, Balloon);
    EXPECT_EQ(Race().EndDate, TimeUtil::Now() + 1800);
    clock->Advance(-11);
    EXPECT_TRUE(Race().IsExpired()) << "the clock was set back";
}

TEST_F(Races, LostRoundsComeAgainAndPrizesAreTakenFirst) {
    Join(AirShip);
    for (const int track : {2, 3, 4}) player(track).IsFinished = true;
    EXPECT_FALSE(Race().IsInRaceRound());
    Race().RoundLevelEnded(false);
    EXPECT_EQ(player(1).Levels, 0) << "the round is over";
    Race().JoinNextRace();
    EXPECT_EQ(Race().Round, 1);
    EXPECT_EQ(Race().LoseNum, 1);

    player(1).IsFinished = true;
    player(1).Ranking = 3;
    Race().JoinNextRace();
    EXPECT_EQ(Race().Round, 1) << "the prize is unclaimed";
    Race().EndDate = Race().BeginDate = 1;
    EXPECT_FALSE(Race().IsFinished()) << "an unclaimed prize keeps the race open";
    const auto& inventory = Inventory();
    const int gold = inventory.GetPropNum(PropID::Gold);
    const RewardList prize = Race().ClaimRewards();
    EXPECT_EQ(prize, RaceAIHelp::GetRewards(AirShip, 1, 3));
    EXPECT_EQ(inventory.GetPropNum(PropID::Gold), gold + prize[0].count);
    EXPECT_TRUE(Race().ClaimRewards().empty());
    EXPECT_TRUE(Race().IsFinished());
    Race().JoinNextRace();
    EXPECT_EQ(Race().Round, 2);
    EXPECT_EQ(Race().WinNum, 1);
}

TEST_F(Races, RanksGoByLevelsThenByPreviousRank) {
    Join(AirShip);
    SetStanding(1, 4, 2);
    SetStanding(2, 5, 1);
    player(2).IsFinished = true;
    SetStanding(3, 3, 5);
    SetStanding(4, 4, 3);
    SetStanding(5, 3, 4);
    Race().RoundLevelEnded(true);
    EXPECT_EQ(Rankings(), (Ints{2, 1, 5, 3, 4}));
    EXPECT_EQ(player(1).Levels, 4) << "an airship keeps its progress";
    Race().RoundLevelEnded(false);
    EXPECT_TRUE(Race().HasRewardToClaim());
    EXPECT_EQ(Rankings(), (Ints{2, 1, 5, 3, 4}));
}

TEST_F(Races, BalloonsFallAndOnlyTheFirstWins) {
    Join(Balloon);
    Race().RoundLevelEnded(false);
    Race().RoundLevelEnded(false);
    EXPECT_EQ(player(1).Levels, 2);
    Race().RoundLevelEnded(true);
    EXPECT_EQ(player(1).Levels, 0);
    EXPECT_EQ(player(1).LevelsFailbackAlert, 2);
    EXPECT_FALSE(Race().RaceRound.IsSynedAlert());
    player(4).IsFinished = true;
    player(4).Ranking = 1;
    EXPECT_TRUE(Race().RaceRound.IsFinished());
    EXPECT_FALSE(Race().RaceRound.IsWin());
}

TEST_F(Races, ThePlaceholderRoundHasFiveDistinctRacers) {
    EXPECT_EQ(Rankings(), (Ints{1, 2, 3, 4, 5}));
    EXPECT_EQ(player(5).PlayerType, PlayerType::NPC);
    EXPECT_EQ(player(5).RaceTrackID, 5);
    Race().OpenNewRace();
    EXPECT_FALSE(Race().RaceRound.IsJoined());
    const auto isDrawn = [](const RacePlayer& each) { return each.AvatarID != RacePlayer().AvatarID; };
    EXPECT_TRUE(std::ranges::any_of(Race().RaceRound.RacePlayers, isDrawn));
}

TEST_F(Races, ARoundKnowsWhatTheScreenHasNotShown) {
    SyncServerTime();
    Join(AirShip);
    const RaceRound& round = Race().RaceRound;
    Race().RaceRound.GmLastAILevelEnded();
    EXPECT_EQ(round.Return1stTrackId(), 5);
    EXPECT_EQ(round.GetRacePlayerRankingDisplayAlert(1)->RaceTrackID, 1);
    EXPECT_EQ(round.GetRankingPlayers()[1].RaceTrackID, 1);
    EXPECT_TRUE(round.IsRankingBoxDisplayChanged());
    EXPECT_FALSE(round.HasNewPlayerFinishedAlert());
    for (int level = 0; level < round.GetLevels(); level++) {
        EXPECT_EQ(RaceAIHelp::IsShowAirShipTip(), level == round.GetLevels() - 3);
        Race().RoundLevelEnded(false);
    }
    EXPECT_TRUE(round.HasNewPlayerFinishedAlert());
    EXPECT_EQ(player(1).LevelEndedTime, UtcTimeUtil::Now());
}

TEST_F(Races, QuittingTheGameInALevelCountsAsALoss) {
    Race().WaitUpdateData();
    EXPECT_FALSE(Race().IsWaitUpdateData) << "no round is joined";
    Join(Balloon);
    Race().RoundLevelEnded(false);
    Race().WaitUpdateData();
    Restart();
    EXPECT_EQ(player(1).Levels, 1);
    AppLifeCycle::Enter(AppPhase::OnDataReadyOK);
    EXPECT_EQ(player(1).Levels, 0);
    EXPECT_FALSE(Race().IsWaitUpdateData);
}

TEST_F(Races, TheEndEventIsSentOnce) {
    Join(AirShip, 2);
    player(1).Levels = 3;
    Race().FinishThisRace();
    EXPECT_EQ(reports.events.back().key, "qz_race_end");
    EXPECT_EQ(
        reports.events.back().value,
        Value(Value::Map{
            {"race_open_type", 1}, {"race_open_round", 2}, {"race_player_ranking", 0}, {"race_player_levels", 3}}));
    Race().EndDate = 0;
    Join(AirShip);
    player(1).IsFinished = true;
    const size_t known = reports.events.size();
    Race().FinishThisRace();
    EXPECT_EQ(reports.events.size(), known) << "the race screen has already sent the event";
}

TEST_F(Races, OpponentsPlayWhileTimePasses) {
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
    Race().RoundCheckLevelProgress();
    clock->Advance(double(Day));
    Race().RoundCheckLevelProgress();
    int levels = 0;
    for (int track = 2; track <= 5; track++) levels += player(track).Levels;
    EXPECT_GT(levels, 0);
    EXPECT_LE(levels, 8);
    EXPECT_EQ(player(1).Levels, 0);
}

TEST_F(Races, OpponentsTakeATurnAMinuteAndMakeUpMissedOnes) {
    Join(AirShip);
    RacePlayer& opponent = player(2);
    opponent.Ability = RacePlayerAbility(7);  // never fails, never misses, makes nothing up
    opponent.LevelEndedTimeLocal = 0;
    opponent.MissLevelNum = 2;
    Race().RoundLevelEnded(true);
    EXPECT_EQ(opponent.Levels, 1);
    EXPECT_EQ(opponent.MissLevelNum, 0);
    clock->Advance(59);
    Race().RoundLevelEnded(true);
    EXPECT_EQ(opponent.Levels, 1);
    clock->Advance(1);
    Race().RoundLevelEnded(true);
    EXPECT_EQ(opponent.Levels, 2);
    opponent.RoundId = 4;
    clock->Advance(30);
    Race().RoundLevelEnded(true);
    EXPECT_EQ(opponent.Levels, 3);
}

TEST_F(Races, WinningBringsStrongerOpponents) {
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

TEST_F(Races, PrizesRepeatEveryThreeRounds) {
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
    const auto& prizes = ConfigMgr::Get<RaceConf>();
    EXPECT_EQ(RaceAIHelp::GetRewards(AirShip, 4, 2), ParseRewards(prizes.GetArray("31")));
    EXPECT_EQ(RaceAIHelp::GetRewards(Balloon, 5, 1), ParseRewards(prizes.GetArray("37")));
}

}  // namespace
