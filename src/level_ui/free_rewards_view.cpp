#include "level_ui/free_rewards_view.h"

#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "rewards/prop_view.h"
#include "scenes/loading_mgr.h"

namespace {

// Forwards clip events from the animated node to the popup.
class FreeReward final : public Component {
public:
    void ShowFreeRewardAniEvent() { node->GetAbove<FreeRewardsView>()->FreeRewardsShowAniEvent(); }
    void EnterGameAniEvent() { node->GetAbove<FreeRewardsView>()->EnterGameAniEvent(); }
};

const Registered<FreeRewardsView> FreeRewardsViewClass("FreeRewardsView");
const Registered<FreeReward> FreeRewardClass("FreeReward");
const Operation<FreeReward> FreeRewardOperations[] = {{"ShowFreeRewardAniEvent", &FreeReward::ShowFreeRewardAniEvent},
                                                      {"EnterGameAniEvent", &FreeReward::EnterGameAniEvent}};

}  // namespace

void FreeRewardsView::FreeRewardsShowAniEvent() {
    _item->SetPicture(PropView::LargePicture(_freeRewardPropID));
}

void FreeRewardsView::EnterGameAniEvent() {
    LoadingMgr::LoadGame();
}
