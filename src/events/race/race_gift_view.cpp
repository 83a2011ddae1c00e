// Gift box popup for a won race round. The caller has granted the rewards. Its task callback runs when they
// have landed.
#include <fmt/core.h>

#include <algorithm>

#include "engine/scene/registered.h"
#include "events/race/race_ai_help.h"
#include "events/race/race_module.h"
#include "home/pages/home_view.h"
#include "rewards/prize_box_view.h"
#include "ui/widgets/top_bar.h"

namespace {

class RaceGiftView final : public PrizeBoxView {
public:
    RaceGiftView() : PrizeBoxView("BreakthroughBox") {}

    void StartInit() override {
        PrizeBoxView::StartInit();
        OnBlackClicked = {this, [this] {
                              OnGetGift();
                              return true;
                          }};
        JudgeShowWhichGift();
    }

private:
    void JudgeShowWhichGift() {
        static constexpr const char* ByRound[] = {"Sliver", "Gold", "Crown"};
        static constexpr const char* ByRanking[] = {"Gold", "Sliver", "Copper"};
        const RacePlayer& player = Race().RaceRound.GetRacePlayerYou();
        const bool isBalloon = Race().OpenType == RaceChallengeType::Balloon;
        _dogIcon->SetOn(isBalloon);
        _airShipIcon->SetOn(!isBalloon);
        const char* box =
            isBalloon ? ByRound[std::clamp(player.RoundId, 1, 3) - 1] : ByRanking[std::clamp(player.Ranking, 1, 3) - 1];
        OpenBox(RaceAIHelp::GetCurRewards(player), fmt::format("Ani_BreakthroughBox_{}_Open", box));
    }

    FlyTarget TargetOf(PropID item) const override {
        if (item == PropID::InfiniteLife || item == PropID::AttireCoin) return PrizeBoxView::TargetOf(item);
        const Ref<HomeView> home = HomeView::Instance;
        return home->AtRest(home->node->Find("BottomNode/LevelBtn"));
    }

    void GetReward() override {
        FlyRewards().Then([callBack = TakeMainTask()] {
            // No coins land on the gold bar, so nothing else would refresh it.
            if (HomeView::Instance) HomeView::Instance->node->Find("TopNode/TopGold")->Get<TopBar>()->UpdateNum();
            callBack();
        });
    }

    Part<Node> _dogIcon{this, "BreakthroughBox/Body/DogIcon"}, _airShipIcon{this, "BreakthroughBox/Body/SpaceShipIcon"};
};
const Registered<RaceGiftView> RaceGiftViewClass("RaceGiftView");

}  // namespace
