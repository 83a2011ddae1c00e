// The prize of a won round: its box opens by itself, the player collects what was in it.
#include <fmt/core.h>

#include <algorithm>

#include "assets/sound_base.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/registered.h"
#include "events/race/race_ai_help.h"
#include "events/race/race_module.h"
#include "foundation/data_manager.h"
#include "home/home_view.h"
#include "rewards/effect_mgr.h"
#include "rewards/open_gift.h"
#include "rewards/pop_ui_effect.h"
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
        _box->rewards = RaceAIHelp::GetCurRewards(player);
        _box->OnShowRewards = {[] { SoundBase::Play("build_open_gift"); }};
        _box->Play(fmt::format("Ani_BreakthroughBox_{}_Open", box));
        SoundBase::Play("build_box_fly");
        InitButton("GetGiftBtn", [this] { OnCloseClicked(); });
        OnBlackClicked = {this, [this] {
                              OnCloseClicked();
                              return true;
                          }};
    }

    void OnCloseClicked() override {
        if (IsFreeze() || _box->GiftStatus != GiftType::Opened) return;
        Event().ClaimRewards();
        const Tween all = Sequence(EffectMgr::Instance);
        for (const Ref<PropView>& view : _box->TakeRewards()) {
            all.Insert(0,
                       PopUIEffect::Instance->GetPropFlyInTreasure(view->node, EffectMgr::FindFlyTarget(view->Id())));
        }
        EffectMgr::BlockTouchesDuring(all).Then(
            [done = TakeMainTask()] { HomeView::Instance->Open({"RaceStartView"}, done); });
        BaseView::OnCloseClicked();
    }

private:
    Part<OpenGift> _box{this, "BreakthroughBox"};
    Part<Node> _dogIcon{this, "BreakthroughBox/Body/DogIcon"}, _airShipIcon{this, "BreakthroughBox/Body/SpaceShipIcon"};
};
const Registered<RaceGiftView> RaceGiftViewClass("RaceGiftView");

}  // namespace
