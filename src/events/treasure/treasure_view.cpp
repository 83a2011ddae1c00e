// Popup that invites the player to join the treasure garden.
#include "core/sec_clock.h"
#include "engine/scene/registered.h"
#include "events/treasure/gift_bag_module.h"
#include "events/treasure/treasure_helper.h"
#include "events/treasure/treasure_room.h"
#include "ui/popups/base_view.h"
#include "ui/widgets/countdown.h"

namespace {

class TreasureView final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        InitButton("PlayBtn", [this] { OnOpenBtnClick(); });
    }
    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        TreasureHelper::InitEndTime();
        TimeClick();
        ResetClock(_clock);
        SecClock::AddListener({this, &TreasureView::TimeClick});
    }
    void OnDisable() override { SecClock::RemoveListener({this, &TreasureView::TimeClick}); }

private:
    void TimeClick() { ShowCountdown(_clock, Garden().TimeLeft()); }
    void OnOpenBtnClick() {
        TreasureRoom::Instance->OnTreasureViewBtnCick();
        OnCloseClicked();  // does nothing if the closing popup has replaced this one
    }

    Part<Node> _clock{this, "ClockBg"};
};
const Registered<TreasureView> TreasureViewClass("TreasureView");

}  // namespace
