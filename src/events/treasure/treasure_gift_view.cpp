// A full box of the garden opens, and what was in it flies to where it is used.
#include "assets/sound_base.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "events/treasure/gift_bag_module.h"
#include "events/treasure/treasure_mgr.h"
#include "foundation/data_manager.h"
#include "rewards/fly_rewards.h"
#include "ui/ui_mgr.h"

namespace {

GiftBagModule& Event() {
    return DataManager::Get<GiftBagModule>();
}

class TreasureGiftView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }
    bool IsAllowBlankClick() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        InitButton("GetGiftBtn", [this] { OnCloseClicked(); });
    }

    void OnStart() override {
        BaseView::OnStart();
        TreasureMgr::Instance->HideCurGift();
        SoundBase::Play("build_box_fly");
        _bodyAni->Play("Ani_TreasureBox_" + Event().BoxKind() + "_Open");
    }

    void SetRewards() {
        _rewards = PropView::ShowList(_outNode->node, Event().ReturnTreasureAward());
        ShowCounters(this, _rewards, false);
    }
    void ShowRewards() {
        _outNode->node->SetOn(true);
        if (!_rewards.empty()) _outNode->Play(std::to_string(_rewards.size()) + "_Items");
        SoundBase::Play("build_open_gift");
    }
    void EnterOpened() { _isOpened = true; }

    // Its rewards are taken, whatever closes it.
    void OnCloseClicked() override {
        if (IsFreeze() || !std::exchange(_isOpened, false)) return;
        Run(Collect());
    }

private:
    Routine Collect() {
        const TouchBlock block = BlockTouches();
        _tap->SetOn(false);
        _outNode->Stop();
        Event().OpenBox();
        co_await FlyRewards(_rewards, PopMask);
        BaseView::OnCloseClicked();
    }

    Part<Animator> _bodyAni{this, "TreasureBox"};
    Part<Clips> _outNode{this, "OutNode"};
    Part<Node> _tap{this, "Tap"};
    std::vector<Ref<PropView>> _rewards;
    bool _isOpened = false;
};
const Registered<TreasureGiftView> TreasureGiftViewClass("TreasureGiftView");

// On the box: its clip tells how far it is.
class OpenTreasureGift final : public Component {
public:
    void SetRewards() { View()->SetRewards(); }
    void ShowRewards() { View()->ShowRewards(); }
    void EnterOpened() { View()->EnterOpened(); }

private:
    Ref<TreasureGiftView> View() const { return node->GetAbove<TreasureGiftView>(); }
};
const Registered<OpenTreasureGift> OpenTreasureGiftClass("OpenTreasureGift");
const Operation<OpenTreasureGift> SetRewards("SetRewards", &OpenTreasureGift::SetRewards);
const Operation<OpenTreasureGift> ShowRewards("ShowRewards", &OpenTreasureGift::ShowRewards);
const Operation<OpenTreasureGift> EnterOpened("EnterOpened", &OpenTreasureGift::EnterOpened);

}  // namespace
