// The race before a level: its five racers by their places.
#include <fmt/core.h>

#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "events/race/race_conf.h"
#include "events/race/race_view.h"
#include "foundation/data_manager.h"
#include "level_ui/ready_panel.h"
#include "ui/countdown.h"

namespace {

RaceModule& Event() {
    return DataManager::Get<RaceModule>();
}

class RaceLevelReady final : public ReadyPanel {
public:
    bool IsWanted() override { return Event().IsInRaceRound() || !Event().RaceRound.IsSynedAlert(); }

    void Refresh() override {
        const bool isAirShip = Event().OpenType == RaceChallengeType::AirShip;
        _title->SetKey(isAirShip ? "^breakout_title_space" : "^breakout_title_balloon");
        _clock->Start(Event().GetEndDate());
        const RaceRound& round = Event().RaceRound;
        for (const RacePlayer& player : round.RacePlayers) {
            const Ref<Node> row = node->Find("PlayerItem" + std::to_string(player.Ranking));
            const bool isYou = player.PlayerType == PlayerType::You;
            row->Get<Image>()->SetPicture(isYou ? "Race/breakthrough_bg_009" : "Race/breakthrough_bg_010");
            ShowRacer(row->Find("AvatarItem"), player);
            row->Find("ProgressTxt")->Get<Text>()->SetText(fmt::format("{}/{}", player.Levels, round.GetLevels()));
            const bool wins = player.Ranking <= round.Winners();
            const Ref<Node> medal = row->Find("RankingMedalAirShip");
            medal->SetOn(isAirShip && wins);
            if (isAirShip && wins) medal->Get<Image>()->SetPicture(RaceConfig::AirShipMedals[player.Ranking - 1]);
            row->Find("RankingMedalBalloon")->SetOn(!isAirShip && wins);
        }
    }

private:
    Part<Text> _title{this, "Bg/BgTitle/TitleText"};
    Part<Countdown> _clock{this, "Bg/BgTitle/ClockBg"};
};
const Registered<RaceLevelReady> RaceLevelReadyClass("RaceLevelReady");

}  // namespace
