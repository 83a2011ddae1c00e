// The invitation into the garden, and its farewell.
#include "core/time_util.h"
#include "engine/scene/registered.h"
#include "events/treasure/gift_bag_module.h"
#include "events/treasure/treasure_room.h"
#include "foundation/data_manager.h"
#include "ui/base_view.h"
#include "ui/countdown.h"

namespace {

GiftBagModule& Event() {
    return DataManager::Get<GiftBagModule>();
}

class TreasureView final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        InitButton("PlayBtn", [this] {
            OnDidDismiss.Add({TreasureRoom::Instance.Get(), &TreasureRoom::Join});
            OnCloseClicked();
        });
    }
    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        Event().InitEndTime();
        node->Find("ClockBg")->Get<Countdown>()->Start(TimeUtil::Now() + Event().TimeLeft());
    }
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
        const Ref<TreasureRoom> room = TreasureRoom::Instance;
        if (Event().IsOpenTreasure && !Event().IsGetMedalRewards) {
            OnDidDismiss.Add({room.Get(), [room] { room->ShowEnd(); }});
        } else {
            room->Finish();
        }
        BaseView::OnCloseClicked();
    }
};
const Registered<TreasureFinishView> TreasureFinishViewClass("TreasureFinishView");

}  // namespace
