#include "rewards/rewards_all_show_view.h"

#include "engine/clips/clip_player.h"
#include "engine/scene/registered.h"
#include "rewards/fly_rewards.h"
#include "ui/ui_mgr.h"

namespace {

const Registered<RewardsAllShowView> RewardsAllShowViewClass("RewardsAllShowView");

}  // namespace

void RewardsAllShowView::ShowRewards(const std::vector<int>& rewards, Action whenClosed) {
    _whenClosed = std::move(whenClosed);
    _views = PropView::ShowList(node->Find("Rewards"), rewards);
    for (const Ref<PropView>& view : _views) {  // their counters, with what there was before
        view->node->Find("Image_bg_Eff")->SetOn(true);
        view->node->SetScale(0);
        if (view->Id() == PropID::Gold) ShowGoldBar();
        if (view->Id() == PropID::AttireCoin) ShowAttireBar();
    }
    Run(ShowItems());
}

Routine RewardsAllShowView::ShowItems() {
    for (const Ref<PropView>& view : _views) {
        view->node->SetScale(1);
        view->node->Get<Clips>()->Play("Ani_CollectRewards_Props");
        co_await Seconds(0.1);
    }
    _isComplete = true;
}

void RewardsAllShowView::OnShowCompleted() {
    BaseView::OnShowCompleted();
    if (isShowRibbon) Run(ShowFireworks());
}

Routine RewardsAllShowView::ShowFireworks() {
    double wait = 0.2;
    for (const char* each : {"FireWork1", "FireWork2", "FireWork3", "FireWork4", "FireWork5"}) {
        co_await Seconds(wait);
        node->Find(each)->SetOn(true);
        wait = 0.3;
    }
    co_await Seconds(1.5);
    OnCloseClicked();
}

void RewardsAllShowView::OnCloseClicked() {
    if (IsFreeze() || std::exchange(_isClosing, true)) return;
    EndRoutines();
    UIMgr::Instance->SetTouchEnable(false, 3);
    node->Find("Close")->SetOn(false);
    std::exchange(_whenClosed, {})();
    Run(Collect());
}

Routine RewardsAllShowView::Collect() {
    for (const Ref<PropView>& view : _views) view->node->Find("Image_bg_Eff")->SetOn(false);
    co_await FlyRewards(_views, PopMask);
    UIMgr::Instance->SetTouchEnable(true, 30);
    BaseView::OnCloseClicked();
}
