// The invitation into the garden, and its farewell.
#include "core/sec_clock.h"
#include "engine/scene/registered.h"
#include "events/treasure/gift_bag_module.h"
#include "events/treasure/treasure_helper.h"
#include "events/treasure/treasure_room.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/countdown.h"

namespace {

class TreasureView final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        InitButton("PlayBtn", [this] { OnOpenBtnClick(); });
    }
    void OnEnable() override {
        TreasureHelper::InitEndTime();
        TimeClick();
        SecClock::AddListener({this, &TreasureView::TimeClick});
    }
    void OnDisable() override { SecClock::RemoveListener({this, &TreasureView::TimeClick}); }

private:
    void TimeClick() { ShowCountdown(_clock, GiftBagModule::Get().TimeLeft()); }
    void OnOpenBtnClick() {
        TreasureRoom::Instance->OnTreasureViewBtnCick();
        OnCloseClicked();  // does nothing where the farewell has taken its place
    }

    Part<Node> _clock{this, "ClockBg"};
};
const Registered<TreasureView> TreasureViewClass("TreasureView");

class TreasureFinishView final : public BaseView {
public:
    bool IsNeedStopEventSystem() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        InitButton("Continue", [this] { OnCloseClicked(); });
    }
    void OnCloseClicked() override {
        if (IsFreeze()) return;
        const GiftBagModule& garden = GiftBagModule::Get();
        if (garden.IsOpenTreasure && !garden.IsGetMedalRewards) {
            UIMgr::Instance->PopView("MedalView", PopType::CloseAll, PopupStyle::Bounce);
            return;
        }
        TreasureRoom::Instance->FinishTreasure();
        BaseView::OnCloseClicked();
    }
};
const Registered<TreasureFinishView> TreasureFinishViewClass("TreasureFinishView");

}  // namespace
