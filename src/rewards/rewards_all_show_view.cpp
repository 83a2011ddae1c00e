#include "rewards/rewards_all_show_view.h"

#include "engine/clips/clip_player.h"
#include "engine/scene/registered.h"
#include "rewards/fly_rewards.h"
#include "ui/ui_mgr.h"

namespace {

const Registered<RewardsAllShowView> RewardsAllShowViewClass("RewardsAllShowView");

constexpr float BelowTopReward = -222;
constexpr double AutoWait = 3;

}  // namespace

Ref<Node> RewardsAllShowView::ShowTopReward(PropID id) {
    _top = node->Find("TopRewards");
    _topId = id;
    return _top->Find("AtlasItem");
}

void RewardsAllShowView::ShowRewards(const std::vector<int>& rewards, Action whenClosed) {
    _whenClosed = std::move(whenClosed);
    const Ref<Node> list = node->Find("Rewards");
    _views = PropView::ShowList(list, rewards);
    ShowCounters(this, _views, !_whenClosed);
    for (const Ref<PropView>& view : _views) {
        view->node->Find("Image_bg_Eff")->SetOn(true);
        view->node->SetScale(0);
    }
    if (_top) _views.empty() ? _top->SetY(0) : list->SetY(BelowTopReward);
    Run(ShowItems());
}

Routine RewardsAllShowView::ShowItems() {
    if (_top) {
        co_await Seconds(0.2);
        _top->SetOn(true);
        _top->Get<Clips>()->Play("Ani_UI_AtlasItemroot");
        co_await Seconds(0.7);
    }
    for (const Ref<PropView>& view : _views) {
        view->node->SetScale(1);
        view->node->Get<Clips>()->Play("Ani_CollectRewards_Props");
        co_await Seconds(0.1);
    }
    _isComplete = true;
    if (!isAutoGet) co_return;
    co_await Seconds(AutoWait);
    OnCloseClicked();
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
    co_await Seconds(lastWait);
    OnCloseClicked();
}

void RewardsAllShowView::OnCloseClicked() {
    if (IsFreeze() || std::exchange(_isClosing, true)) return;
    EndRoutines();
    node->Find("Close")->SetOn(false);
    std::exchange(_whenClosed, {})();
    Run(Collect());
}

Routine RewardsAllShowView::Collect() {
    TouchBlock block = BlockTouches();
    for (const Ref<PropView>& view : _views) view->node->Find("Image_bg_Eff")->SetOn(false);
    if (_top) {
        for (const Ref<Node>& light : _top->Children()) light->SetOn(light->Name() == "AtlasItem");
        FlyToPlace(_top, _topId);
    }
    co_await FlyRewards(_views, PopMask);
    block.Release();
    BaseView::OnCloseClicked();
}
