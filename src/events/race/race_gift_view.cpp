// The prize of a won round: its box opens by itself, the player collects what was in it.
#include <fmt/core.h>

#include <algorithm>

#include "assets/sound_base.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "events/race/race_ai_help.h"
#include "events/race/race_module.h"
#include "foundation/data_manager.h"
#include "rewards/fly_rewards.h"
#include "rewards/prop_view.h"
#include "ui/base_view.h"
#include "ui/ui_mgr.h"

namespace {

RaceModule& Event() {
    return DataManager::Get<RaceModule>();
}

class RaceGiftView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        const RacePlayer& player = Event().RaceRound.GetRacePlayerYou();
        const bool isBalloon = Event().OpenType == RaceChallengeType::Balloon;
        _dogIcon->SetOn(isBalloon);
        _airShipIcon->SetOn(!isBalloon);
        static constexpr const char* ByRound[] = {"Sliver", "Gold", "Crown"};
        static constexpr const char* ByRanking[] = {"Gold", "Sliver", "Copper"};
        const char* box =
            isBalloon ? ByRound[std::clamp(player.RoundId, 1, 3) - 1] : ByRanking[std::clamp(player.Ranking, 1, 3) - 1];
        _raceBox->Play(fmt::format("Ani_BreakthroughBox_{}_Open", box));
        SoundBase::Play("build_box_fly");
        InitButton("GetGiftBtn", [this] { OnCloseClicked(); });
        OnBlackClicked = {this, [this] {
                              OnCloseClicked();
                              return true;
                          }};
    }

    void OnCloseClicked() override {
        if (!std::exchange(_isOpened, false)) return;
        Run(Collect());
    }

    void SetRewards() {
        _views = PropView::ShowList(_outNode->node, RaceAIHelp::GetCurRewards(Event().RaceRound.GetRacePlayerYou()));
        ShowCounters(this, _views, false);
    }
    void ShowRewards() {
        _outNode->node->SetOn(true);
        if (!_views.empty()) _outNode->Play(std::to_string(_views.size()) + "_Items");
        SoundBase::Play("build_open_gift");
    }
    void EnterOpened() { _isOpened = true; }

private:
    Routine Collect() {
        const TouchBlock block = BlockTouches();
        Event().ClaimRewards();
        _getGiftBtn->SetOn(false);
        _outNode->Stop();
        co_await FlyRewards(_views, PopMask);
        HandMainTaskTo(UIMgr::Instance->PopView("RaceStartView", PopType::CloseParent, PopupStyle::Bounce));
    }

    Part<Animator> _raceBox{this, "BreakthroughBox"};
    Part<Clips> _outNode{this, "OutNode"};
    Part<Node> _dogIcon{this, "BreakthroughBox/Body/DogIcon"}, _getGiftBtn{this, "GetGiftBtn"};
    Part<Node> _airShipIcon{this, "BreakthroughBox/Body/SpaceShipIcon"};
    std::vector<Ref<PropView>> _views;
    bool _isOpened = false;
};
const Registered<RaceGiftView> RaceGiftViewClass("RaceGiftView");

// On the box: its clips tell how far they are.
class OpenRaceGift final : public Component {
public:
    void SetRewards() { View()->SetRewards(); }
    void ShowRewards() { View()->ShowRewards(); }
    void EnterOpened() { View()->EnterOpened(); }

private:
    Ref<RaceGiftView> View() const { return node->GetAbove<RaceGiftView>(); }
};
const Registered<OpenRaceGift> OpenRaceGiftClass("OpenRaceGift");
const Operation<OpenRaceGift> Fill("SetRewards", &OpenRaceGift::SetRewards);
const Operation<OpenRaceGift> Show("ShowRewards", &OpenRaceGift::ShowRewards);
const Operation<OpenRaceGift> Opened("EnterOpened", &OpenRaceGift::EnterOpened);

}  // namespace
