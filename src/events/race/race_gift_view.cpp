// Gift box popup for a won race round. The caller has granted the rewards. Its task callback runs when the first one
// lands on the level button.
#include <fmt/core.h>

#include <algorithm>

#include "assets/sound_base.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/registered.h"
#include "events/race/race_ai_help.h"
#include "events/race/race_module.h"
#include "foundation/saves/data_manager.h"
#include "home/pages/home_view.h"
#include "rewards/effect_mgr.h"
#include "rewards/open_gift.h"
#include "rewards/pop_ui_effect.h"
#include "ui/popups/base_view.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/top_bar.h"

namespace {

class RaceGiftView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }
    bool IsNeedStopEventSystem() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        _box->rewards = RaceAIHelp::GetCurRewards(Race().RaceRound.GetRacePlayerYou());
        _box->OnShowRewards = {[] { SoundBase::Play("build_open_gift"); }};
        InitButton("GetGiftBtn", [this] { OnGetGift(); });
        OnBlackClicked = {this, [this] {
                              OnGetGift();
                              return true;
                          }};
        SoundBase::Play("build_box_fly");
        JudgeShowWhichGift();
    }
    void OnCloseClicked() override { OnGetGift(); }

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
        _box->Play(fmt::format("Ani_BreakthroughBox_{}_Open", box));
    }

    void OnGetGift() {
        if (IsFreeze() || _box->GiftStatus != GiftType::Opened) return;
        GetReward();
        BaseView::OnCloseClicked();
    }

    void GetReward() {
        const Ref<HomeView> home = HomeView::Instance;
        const FlyTarget levelButton = home->AtRest(home->node->Find("BottomNode/LevelBtn"));
        Action landed = [callBack = TakeMainTask()] {
            // No coins land on the gold bar, so nothing else would refresh it.
            if (HomeView::Instance) HomeView::Instance->node->Find("TopNode/TopGold")->Get<TopBar>()->UpdateNum();
            callBack();
        };
        const Tween all = Sequence(EffectMgr::Instance);
        for (const Ref<PropView>& view : _box->TakeRewards()) {
            const bool hasBar = view->Id() == PropID::InfiniteLife || view->Id() == PropID::AttireCoin;
            const Tween flight = PopUIEffect::Instance->GetPropFlyInTreasure(
                view->node, hasBar ? EffectMgr::FindFlyTarget(view->Id()) : levelButton);
            all.Insert(0, hasBar ? flight : flight.Then(std::exchange(landed, {})));
        }
        EffectMgr::BlockDuring(Input::Touches, all).Then(landed);  // still set when nothing flies to the level button
    }

    Part<OpenGift> _box{this, "BreakthroughBox"};
    Part<Node> _dogIcon{this, "BreakthroughBox/Body/DogIcon"}, _airShipIcon{this, "BreakthroughBox/Body/SpaceShipIcon"};
};
const Registered<RaceGiftView> RaceGiftViewClass("RaceGiftView");

}  // namespace
