// The treasure garden's closing popup. It leads to the medal popup first if that reward is unclaimed.
#include "engine/scene/registered.h"
#include "events/treasure/gift_bag_module.h"
#include "events/treasure/treasure_room.h"
#include "ui/popups/base_view.h"
#include "ui/popups/ui_mgr.h"

namespace {

class TreasureFinishView final : public BaseView {
public:
    bool IsNeedStopEventSystem() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        InitButton("Continue", [this] { OnCloseClicked(); });
    }
    void OnCloseClicked() override {
        if (IsFreeze()) return;
        const GiftBagModule& garden = Garden();
        // While the reward of a joined garden is unclaimed, the player is sent to the medal popup
        // and the event is not finished yet. After the claim that popup leads back here.
        if (garden.IsOpenTreasure && !garden.IsGetMedalRewards) {
            UIMgr::Instance->PopView("MedalView", PopType::CloseAll, PopupStyle::Bounce);
            return;
        }
        // Runs before the popup closes. TreasureRoom::WaitForEnd waits until no popup is left, so
        // its callbacks find the event already finished.
        TreasureRoom::Instance->FinishTreasure();
        BaseView::OnCloseClicked();
    }
};
const Registered<TreasureFinishView> TreasureFinishViewClass("TreasureFinishView");

}  // namespace
