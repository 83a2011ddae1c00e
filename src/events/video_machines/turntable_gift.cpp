// Popup that opens the lucky wheel's five-spin gift.
#include "engine/scene/registered.h"
#include "events/video_machines/turntable_prize.h"
#include "rewards/effect_mgr.h"
#include "rewards/open_gift_view.h"
#include "rewards/pop_ui_effect.h"

namespace {

class TurntableGift final : public OpenGiftView {
public:
    void StartInit() override {
        OpenGiftView::StartInit();
        const auto [gold, lives, booster] = TurntableGiftRewards;
        SetRewards({gold, booster, lives});
        OnReceivedRewards.Add(Turntable::GetReward);
    }

private:
    Tween FlyRewards(const std::vector<Ref<PropView>>& views) override {
        const Tween all = Sequence(EffectMgr::Instance);
        for (const Ref<PropView>& view : views) {
            if (IsGold(view->Id())) continue;  // the wheel flies it to its own counter
            const FlyTarget target = EffectMgr::FindFlyTarget(view->Id()).node;  // off the screen, as in RewardsView
            all.Insert(0, PopUIEffect::Instance->GetLifeFlySmallIcon(view->node, target));
        }
        return all;
    }
};
const Registered<TurntableGift> TurntableGiftClass("TurntableGift");

}  // namespace
