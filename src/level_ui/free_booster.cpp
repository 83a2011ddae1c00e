// The level begins with one booster more, for a video: the button on the page before it, and the draw.
#include "engine/base/random.h"
#include "engine/graphics/image.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "foundation/cache.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/user_module.h"
#include "level_ui/booster_view.h"
#include "level_ui/levels_ready_view.h"
#include "rewards/prop_view.h"
#include "scenes/loading_mgr.h"
#include "services/ads/watch_ads_btn.h"
#include "ui/popups/ui_mgr.h"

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

    void SetFreePropID(PropID id) { _freeRewardPropID = id; }
    void SetCallBack(Action callBack) { _callBack = std::move(callBack); }
    void FreeRewardsShowAniEvent() { _item->SetPicture(PropView::LargePicture(_freeRewardPropID)); }
    void EnterGameAniEvent() {
        _callBack();
        UIMgr::Instance->ClearAllViewStack();
        LoadingMgr::LoadGame();
    }

private:
    Part<Image> _item{this, "FreeAward/BG/Items/Item01"};
    PropID _freeRewardPropID{};
    Action _callBack;
};

class FreeReward final : public Component {
public:
    void ShowFreeRewardAniEvent() { node->GetAbove<FreeRewardsView>()->FreeRewardsShowAniEvent(); }
    void EnterGameAniEvent() { node->GetAbove<FreeRewardsView>()->EnterGameAniEvent(); }
};

class LvReadyAdsStart final : public WatchAdsBtn {
public:
    LvReadyAdsStart() : WatchAdsBtn(FreeVideo::Booster) {}

    void OnWatchClicked() override {
        if (DataManager::Get<UserModule>().EnergyEmpty()) return OpenMoreLives();
        if (Cache.Freeze) return;
        Page()->StopRaycast();
        _chosen = GetUseProp(*Page()->node);
        WatchAdsBtn::OnWatchClicked();
    }

    void OnWatchCompleted() override {
        Page()->AllowRaycast();
        CountVideo(TAVideoAdScene::LevelBooster);
        WatchAdsBtn::OnWatchCompleted();
        const PropID free = DrawBooster(_chosen);
        _chosen.push_back(free);
        if (!ReadyNextLevel(_chosen, free)) return;
        const Ref<Node> draw = UIMgr::Instance->PopView("FreeRewardView", PopType::Overlay, PopupStyle::None);
        if (!draw) return LoadingMgr::LoadGame();
        HideFreePropShow();
        draw->Get<FreeRewardsView>()->SetFreePropID(free);
        draw->Get<FreeRewardsView>()->SetCallBack({this, &LvReadyAdsStart::ResumeFreePropShow});
    }
    void OnWatchCancel() override {
        Page()->AllowRaycast();
        WatchAdsBtn::OnWatchCancel();
    }
    void OnWatchFail() override {
        Page()->AllowRaycast();
        WatchAdsBtn::OnWatchFail();
    }

private:
    Ref<BaseView> Page() const { return node->GetAbove<BaseView>(); }
    void HideFreePropShow() { _preview->SetOn(false); }
    void ResumeFreePropShow() { _preview->SetOn(true); }

    Part<Node> _preview{this, "WatchBtn/AdPreview"};
    std::vector<PropID> _chosen;
};

const Registered<FreeRewardsView> FreeRewardsViewClass("FreeRewardsView");
const Registered<FreeReward> FreeRewardClass("FreeReward");
const Registered<LvReadyAdsStart> LvReadyAdsStartClass("LvReadyAdsStart");
const Operation<FreeReward> FreeRewardOperations[] = {{"ShowFreeRewardAniEvent", &FreeReward::ShowFreeRewardAniEvent},
                                                      {"EnterGameAniEvent", &FreeReward::EnterGameAniEvent}};

}  // namespace
