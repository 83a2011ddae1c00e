// The race's help popups, and the prize icons' reward tooltips.
#include <algorithm>

#include "engine/scene/registered.h"
#include "events/race/race_ai_help.h"
#include "events/race/race_module.h"
#include "rewards/rewards_tip.h"
#include "ui/popups/help_view_base.h"

namespace {

enum class RaceTip { AirShipPrize, BalloonBox, BalloonMedal, BalloonHelp };
std::array<std::string_view, 4> NamesOf(RaceTip) {
    return {"airship-prize", "balloon-box", "balloon-medal", "balloon-help"};
}

// A prize icon that lists its rewards in a tooltip when tapped.
class RaceRewardTip final : public Component {
public:
    struct Fields {
        RaceTip kind{};
        int ranking = 1;
        int round = 0;  // 0: the current one
    } fields;

    void OnCreate() override { node->Get<Button>()->onClick.Add({this, &RaceRewardTip::Open}); }

private:
    void Open() {
        constexpr const char* Templates[] = {"RewardTip/RewardsTipDownRight", "RewardTip/RewardsTipUp",
                                             "RewardTip/RewardsTipDownSide", "RewardTip/RewardsTipDown"};
        const int round = fields.round ? fields.round : Race().Round;
        const auto rewards = RaceAIHelp::GetRewards(Race().OpenType, round, fields.ranking);
        RewardsTip::Open(_tipRoot, node->Get<Button>(), rewards, Templates[size_t(fields.kind)], Side());
    }

    PropTipType Side() const {
        if (fields.kind == RaceTip::BalloonMedal) {
            const int track = Race().RaceRound.Return1stTrackId();
            return track < 3 ? PropTipType::Left : track == 3 ? PropTipType::Middle : PropTipType::Right;
        }
        return fields.kind == RaceTip::AirShipPrize || fields.round == 3 ? PropTipType::Right : PropTipType::Middle;
    }

    Part<Node> _tipRoot{this, "TipRoot"};
};
const Registered<RaceRewardTip> RaceRewardTipClass("RaceRewardTip");

class AirShipHelpView final : public HelpViewBase {
    const char* HelpAniName() const override { return "Ani_HelpBreakthroug2"; }
};
const Registered<AirShipHelpView> AirShipHelpViewClass("AirShipHelpView");

class BalloonHelpView final : public HelpViewBase {
public:
    void StartInit() override {
        constexpr float RoundWidth = 240, Rounds = 3;  // the bar is full from the fourth round on
        HelpViewBase::StartInit();
        const RaceRound& round = Race().RaceRound;
        const int percent = 100 * round.GetRacePlayerYou().Levels / std::max(round.GetLevels(), 1);
        const float done = float(std::max(Race().Round - 1, 0)) + float(percent) / 100;
        _handle->SetInset({0, 0, -RoundWidth * std::min(done, Rounds), 0});
    }

private:
    const char* HelpAniName() const override { return "Ani_HelpBreakthroug1"; }
    Part<Node> _handle{this, "Progressroot/Handleroot/Handle"};
};
const Registered<BalloonHelpView> BalloonHelpViewClass("BalloonHelpView");

}  // namespace
