// The race panel of the pre-level popup: the five racers by rank.
#include <fmt/core.h>

#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "events/race/race_avatar_item.h"
#include "events/race/race_conf.h"
#include "events/race/race_view.h"
#include "level_ui/ready_panel.h"
#include "ui/widgets/countdown.h"

namespace {

// One row of the panel. A row belongs to a rank, not to a racer, so each update rewrites the
// picture, avatar, progress and medals for the racer now holding that rank.
class RaceLevelReadyItem final : public Component {
public:
    // The index is a position in RacePlayers, not a rank. Position 0 is the player, as LineUp puts
    // them first, so that row gets its own background.
    void UpdatePlayerItem(size_t index) {
        const RaceRound& round = Race().RaceRound;
        const RacePlayer& player = round.RacePlayers[index];
        node->Get<Image>()->SetPicture(index == 0 ? "Race/breakthrough_bg_009" : "Race/breakthrough_bg_010");
        _avatar->InitRaceAvatarItem(index);
        _progress->SetText(fmt::format("{}/{}", player.Levels, round.GetLevels()));
        ShowRankingMedal(round, player.Ranking);
    }

private:
    // Both medals are switched on or off before the early return, so a reused row keeps no old
    // medal. Past that return an airship ranking is 1 to 3, so ranking - 1 stays within 0 to 2; a
    // balloon race has one winner and needs one picture.
    void ShowRankingMedal(const RaceRound& round, int ranking) {
        const bool isAirShip = round.Type == RaceChallengeType::AirShip, wins = ranking <= round.Winners();
        _airShipMedal->SetOn(wins && isAirShip);
        _balloonMedal->SetOn(wins && !isAirShip);
        if (!wins) return;
        if (isAirShip) return ShowRacePicture(_airShipMedal, RaceConfig::AirShipMedals[ranking - 1]);
        ShowRacePicture(_balloonMedal, RaceConfig::BalloonFirstRankingMedal);
    }

    Part<RaceAvatarItem> _avatar{this, "AvatarItem"};
    Part<Text> _progress{this, "ProgressTxt"};
    Part<Node> _airShipMedal{this, "RankingMedalAirShip"}, _balloonMedal{this, "RankingMedalBalloon"};
};
const Registered<RaceLevelReadyItem> RaceLevelReadyItemClass("RaceLevelReadyItem");

class RaceLevelReady final : public ReadyPanel {
public:
    // Also wanted after a round has ended, until the race screen has shown the final ranks and
    // levels.
    bool IsWanted() override { return Race().IsInRaceRound() || !Race().RaceRound.IsSynedAlert(); }

    void Refresh() override {
        _title->SetKey(Race().IsAirShip() ? "^breakout_title_space" : "^breakout_title_balloon");
        StartRaceClock(*_clock);
        UpdateRaceLevelReadyView();
    }

private:
    void UpdateRaceLevelReadyView() {
        const auto& players = Race().RaceRound.RacePlayers;
        // The rank picks the row and the index picks the racer: if the player (index 0) has
        // Ranking 3, PlayerItem3 is filled with racer 0. A rank without a row in the scene is
        // skipped.
        for (size_t i = 0; i < players.size(); i++) {
            const Ref<Node> row = node->Find("PlayerItem" + std::to_string(players[i].Ranking));
            if (row) row->Get<RaceLevelReadyItem>()->UpdatePlayerItem(i);
        }
    }

    Part<Text> _title{this, "Bg/BgTitle/TitleText"};
    Part<Countdown> _clock{this, "Bg/BgTitle/ClockBg"};
};
const Registered<RaceLevelReady> RaceLevelReadyClass("RaceLevelReady");

}  // namespace
