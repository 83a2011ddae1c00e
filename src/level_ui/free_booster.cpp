// The level begins with one booster more, for a video: the button on the page before it, and the draw.
#include "engine/base/random.h"
#include "engine/graphics/image.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "foundation/data_manager.h"
#include "foundation/user_module.h"
#include "level_ui/booster_view.h"
#include "level_ui/levels_ready_view.h"
#include "rewards/prop_view.h"
#include "scenes/loading_mgr.h"
#include "services/watch_ads_btn.h"
#include "ui/ui_mgr.h"

namespace {

// One that the player doesn't take along already, also not endlessly; with all of them, three balls more.
PropID DrawBooster(const std::vector<PropID>& chosen) {
    constexpr std::pair<PropID, PropID> Boosters[] = {{PropID::ThreeBallBooster, PropID::InfiniteThreeBall},
                                                      {PropID::FiveMovesBooster, PropID::InfiniteFiveMoves},
                                                      {PropID::EnergyBooster, PropID::InfiniteEnergy}};
    std::vector<PropID> free;
    for (const auto& [booster, endless] : Boosters) {
        if (std::ranges::find_first_of(chosen, std::array{booster, endless}) == chosen.end()) free.push_back(booster);
    }
    free.push_back(PropID::ThreeMovesBooster);
    return free[size_t(RewardRandom().Below(int(free.size())))];
}

// Four boosters dance; the drawn one stays, and the level begins.
class FreeRewardsView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }
    bool IsAllowBlankClick() const override { return false; }
    void OnShowCompleted() override { ChangeViewState(ViewState::Freeze); }
    PropID freeProp{};
};

class FreeReward final : public Component {
public:
    void ShowFreeRewardAniEvent() {
        const PropID free = node->GetAbove<FreeRewardsView>()->freeProp;
        _item->SetPicture(PropView::LargePicture(free));
    }
    void EnterGameAniEvent() { LoadingMgr::LoadGame(); }

private:
    Part<Image> _item{this, "BG/Items/Item01"};
};

class LvReadyAdsStart final : public WatchAdsBtn {
public:
    LvReadyAdsStart() : WatchAdsBtn(FreeVideo::Booster) {}

    void OnWatchClicked() override {
        if (DataManager::Get<UserModule>().EnergyEmpty()) return OpenMoreLives();
        _chosen = ChosenBoosters(*node->GetAbove<BaseView>()->node);
        WatchAdsBtn::OnWatchClicked();
    }

    void OnWatchCompleted() override {
        CountVideo(TAVideoAdScene::LevelBooster);
        WatchAdsBtn::OnWatchCompleted();
        const PropID free = DrawBooster(_chosen);
        _chosen.push_back(free);
        if (!ReadyNextLevel(_chosen, free)) return;
        const Ref<Node> draw = UIMgr::Instance->PopView("FreeRewardView", PopType::Overlay, PopupStyle::None);
        draw ? void(draw->Get<FreeRewardsView>()->freeProp = free) : LoadingMgr::LoadGame();
    }

private:
    std::vector<PropID> _chosen;
};

const Registered<FreeRewardsView> FreeRewardsViewClass("FreeRewardsView");
const Registered<FreeReward> FreeRewardClass("FreeReward");
const Registered<LvReadyAdsStart> LvReadyAdsStartClass("LvReadyAdsStart");
const Operation<FreeReward> Events[] = {{"ShowFreeRewardAniEvent", &FreeReward::ShowFreeRewardAniEvent},
                                        {"EnterGameAniEvent", &FreeReward::EnterGameAniEvent}};

}  // namespace
