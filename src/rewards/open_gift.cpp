#include "rewards/open_gift.h"

#include "engine/scene/operation.h"
#include "engine/scene/registered.h"

namespace {

// Two classes, because the content check requires a box's clips to raise every event that its class registers.
class TapOpenedGift final : public OpenGift {};
class SelfOpeningGift final : public OpenGift {};

const Registered<TapOpenedGift> TapOpenedGiftClass("OpenGift");
const Registered<SelfOpeningGift> SelfOpeningGiftClass("SelfOpeningGift");
const Operation<TapOpenedGift> Waiting[] = {{"EnterIdle", &OpenGift::EnterIdle},
                                            {"ShowTapOpen", &OpenGift::ShowTapOpen}};
const Operation<SelfOpeningGift> Filling("SetRewards", &OpenGift::SetRewards);
const Operation<OpenGift> Opening[] = {{"ShowRewards", &OpenGift::ShowRewards},
                                       {"EnterOpened", &OpenGift::EnterOpened}};

}  // namespace

// Hiding the popup stops the clip. Restart it, because the box still waits for its events.
void OpenGift::OnEnable() {
    const std::string interrupted = node->Get<Animator>()->Current();
    const bool isMoving = GiftStatus == GiftType::Showing || GiftStatus == GiftType::Opening;
    if (isMoving && !interrupted.empty()) Play(interrupted);
}

void OpenGift::EnterIdle() {
    GiftStatus = GiftType::Idle;
    OnIdle();
}

void OpenGift::ShowRewards() {
    if (!_views.empty()) {
        fields.outNode->SetOn(true);
        fields.outNode->Get<Clips>()->Play(std::to_string(_views.size()) + "_Items");
    }
    OnShowRewards();
}

std::vector<Ref<PropView>> OpenGift::TakeRewards() {
    GiftStatus = GiftType::Geting;
    node->Get<Animator>()->Stop();
    fields.outNode->Get<Clips>()->Stop();
    return std::exchange(_views, {});
}
