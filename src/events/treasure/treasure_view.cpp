// Popup that invites the player to join the treasure garden.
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
        _clock->Start([] { return Garden().TimeLeft(); });
    }

private:
    void OnOpenBtnClick() {
        TreasureRoom::Instance->OnTreasureViewBtnCick();
        OnCloseClicked();  // does nothing if the closing popup has replaced this one
    }

    Part<Countdown> _clock{this, "ClockBg"};
};
const Registered<TreasureView> TreasureViewClass("TreasureView");

}  // namespace
