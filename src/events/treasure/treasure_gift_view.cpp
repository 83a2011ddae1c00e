// Popup that opens a garden box. The rewards then fly to their counters.
#include <algorithm>

#include "core/log_help.h"
#include "engine/scene/registered.h"
#include "events/treasure/gift_bag_module.h"
#include "events/treasure/medal_btn.h"
#include "events/treasure/treasure_mgr.h"
#include "home/pages/home_view.h"
#include "rewards/prize_box_view.h"

namespace {

class TreasureGiftView final : public PrizeBoxView {
public:
    TreasureGiftView() : PrizeBoxView("TreasureBox") {}
    bool IsAllowBlankClick() const override { return false; }

    void OnStart() override {
        PrizeBoxView::OnStart();
        TreasureMgr::Instance->HideCurGift();
        // Contents and kind are read here, while the box is still the current one; GetReward moves
        // on from it.
        OpenBox(Garden().ReturnTreasureAward(), "Ani_TreasureBox_" + Garden().BoxKind() + "_Open");
    }

private:
    FlyTarget TargetOf(PropID item) const override {
        // Medals fly to the medal icon if there is one; everything else uses the base class's
        // targets.
        if (item != PropID::Medal || !MedalBtn::Instance) return PrizeBoxView::TargetOf(item);
        return HomeView::Instance->AtRest(MedalBtn::Instance->node);
    }

    void GetReward() override {
        // Must run before the popup closes, since TreasureGift::AfterBox takes an unchanged level
        // to mean an unopened box.
        Garden().OpenBox();
        const bool hasMedal = std::ranges::count(_box->rewards, PropID::Medal, &Reward::id) > 0;
        // The home task is handed to the end of the flight, so the next step waits for the rewards
        // to land. The lambda does not hold the popup, which may be gone by then.
        FlyRewards().Then([hasMedal, afterBox = TakeMainTask()] {
            LogHelp::LogDebug(LogLabel::Treasure, "PropFlyCallBack");
            if (hasMedal && MedalBtn::Instance) MedalBtn::Instance->UpdateProgress();
            afterBox();
        });
        // Brings in the next box without waiting for the flight.
        TreasureMgr::Instance->SwicthGiftShow();
    }
};
const Registered<TreasureGiftView> TreasureGiftViewClass("TreasureGiftView");

}  // namespace
