// What there is to win in a race, and how it works.
#include <algorithm>

#include "engine/scene/registered.h"
#include "events/race/race_ai_help.h"
#include "events/race/race_module.h"
#include "foundation/data_manager.h"
#include "rewards/rewards_tip.h"
#include "ui/help_view_base.h"

namespace {

RaceModule& Event() {
    return DataManager::Get<RaceModule>();
}

// A prize that tells what is inside when it is pressed.
class RaceRewardTip final : public Component {
public:
    struct Fields {
        int ranking = 1;
        int round = 0;  // 0: the one that runs
        std::string tip = "RewardTip/RewardsTipDown";
    } fields;

    void OnCreate() override {
        node->Get<Button>()->onClick.Add(
            {this, [this] {
                 const int round = fields.round ? fields.round : Event().Round;
                 const auto rewards = RaceAIHelp::GetRewards(Event().OpenType, round, fields.ranking);
                 RewardsTip::Open(node->Find("TipRoot"), node->Get<Button>(), rewards, fields.tip.c_str());
             }});
    }
};
const Registered<RaceRewardTip> RaceRewardTipClass("RaceRewardTip");

class AirShipHelpView final : public HelpViewBase {
    const char* HelpAniName() const override { return "Ani_HelpBreakthroug2"; }
};
const Registered<AirShipHelpView> AirShipHelpViewClass("AirShipHelpView");

class BalloonHelpView final : public HelpViewBase {
public:
    void StartInit() override {
        constexpr float RoundWidth = 240;
        constexpr int Rounds = 3;
        HelpViewBase::StartInit();
        const RaceRound& round = Event().RaceRound;
        const float done = float(round.GetRacePlayerYou().Levels) / float(std::max(round.GetLevels(), 1));
        const int before = std::clamp(Event().Round, 1, Rounds) - 1;
        _handle->SetInset({0, 0, -RoundWidth * (float(before) + done), 0});
    }

private:
    const char* HelpAniName() const override { return "Ani_HelpBreakthroug1"; }
    Part<Node> _handle{this, "Progressroot/Handleroot/Handle"};
};
const Registered<BalloonHelpView> BalloonHelpViewClass("BalloonHelpView");

}  // namespace
