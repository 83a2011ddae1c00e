// Rewarded-video button on the pre-level popup: starts the level with one extra, random booster.
#include "engine/base/random.h"
#include "engine/clips/tween.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "foundation/saves/user_module.h"
#include "level_ui/booster_view.h"
#include "level_ui/free_rewards_view.h"
#include "level_ui/levels_ready_view.h"
#include "scenes/loading_mgr.h"
#include "services/ads/watch_ads_btn.h"
#include "ui/input_block.h"
#include "ui/popups/ui_mgr.h"

namespace {

// Picks at random among the boosters not selected (in either form) and the three-extra-balls booster.
PropID DrawBooster(const std::vector<PropID>& chosen) {
    std::vector<PropID> free;
    for (const PropID booster : {PropID::ThreeBallBooster, PropID::FiveMovesBooster, PropID::EnergyBooster}) {
        const std::array forms = {booster, PropIdHomologous(booster)};
        if (std::ranges::find_first_of(chosen, forms) == chosen.end()) free.push_back(booster);
    }
    free.push_back(PropID::ThreeMovesBooster);
    return free[size_t(RewardRandom().Below(int(free.size())))];
}

class LvReadyAdsStart final : public WatchAdsBtn {
public:
    LvReadyAdsStart() : WatchAdsBtn(FreeVideo::Booster) {}

    void OnWatchClicked() override {
        if (User().EnergyEmpty()) return OpenMoreLives();
        if (IsBlocked(Input::Buttons)) return;
        Page()->StopRaycast();
        _chosen = GetUseProp(*Page()->node);
        _scene = World::Scene();
        WatchAdsBtn::OnWatchClicked();
    }

    void OnWatchCompleted() override {
        Page()->AllowRaycast();
        WatchAdsBtn::OnWatchCompleted();
        if (!HasLeft()) UIMgr::Instance->Run(DrawWhenOnTop(this));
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

    // A late reward must not start a level that the player has left or started meanwhile. Uncounted, the video can be
    // watched again.
    bool HasLeft() const { return !Page()->IsOnStack() || LoadingMgr::HasLeft(_scene); }

    bool IsOnTop() const { return UIMgr::Instance->GetTopView() == Page() && !Page()->IsFreeze(); }

    // A late reward may find the popup covered by the shop, or on its way back.
    static Routine DrawWhenOnTop(Ref<LvReadyAdsStart> self) {
        co_await Until([self] { return !self || self->HasLeft() || self->IsOnTop(); });
        if (self && !self->HasLeft()) self->Draw();
    }

    void Draw() {
        CountVideo(TAVideoAdScene::LevelBooster);
        const PropID free = DrawBooster(_chosen);
        _chosen.push_back(free);
        if (!ReadyNextLevel(_chosen, free)) return;
        const auto draw = UIMgr::Instance->Open<FreeRewardsView>("FreeRewardView", PopType::Overlay, PopupStyle::None);
        if (!draw) return LoadingMgr::LoadGame();
        HideFreePropShow();
        draw->SetFreePropID(free);
        draw->SetCallBack({this, &LvReadyAdsStart::ResumeFreePropShow});
    }
    void HideFreePropShow() {
        _preview->SetOn(false);
        Fade(Page()->node, 0, 0.2);  // its ribbon would show behind that of the draw
    }
    void ResumeFreePropShow() {
        _preview->SetOn(true);
        Page()->node->SetAlpha(1);
    }

    Part<Node> _preview{this, "WatchBtn/AdPreview"};
    std::vector<PropID> _chosen;
    Ref<Node> _scene;  // in which the video was started
};

const Registered<LvReadyAdsStart> LvReadyAdsStartClass("LvReadyAdsStart");
}  // namespace
