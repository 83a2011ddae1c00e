/*
 * Fills and places a reward bubble that is reused below its root. Open finds or creates the tip,
 * sets its type and calls ResetRewards, which matches the slots to the list and then positions the
 * bubble. The type has to be set first, because the position depends on it; SetPropTipType alone
 * moves nothing.
 */
#include "rewards/rewards_tip.h"

#include <algorithm>

#include "engine/assets/assets.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "engine/ui/button.h"
#include "rewards/effect_mgr.h"
#include "rewards/prop_view.h"

namespace {

const Registered<RewardsTip> RewardsTipClass("RewardsTip");

constexpr float ScreenMargin = 24, TailMargin = 90;  // from the screen's edge, and from the bubble's
// In the order of PropTipType, whose value serves as the index.
constexpr const char* Backgrounds[] = {"Middle", "Left", "Right"};

}  // namespace

void RewardsTip::Open(Ref<Node> root, Ref<Button> opener, std::span<const Reward> rewards, const char* key,
                      std::optional<PropTipType> type) {
    const Ref<RewardsTip> known = root->GetBelow<RewardsTip>();
    const Ref<RewardsTip> tip = known ? known : Assets::Make(key, root)->Get<RewardsTip>();
    if (type) tip->SetPropTipType(*type);
    EffectMgr::OpenTip(root, opener);
    tip->ResetRewards(rewards);
}

void RewardsTip::ResetRewards(std::span<const Reward> rewards) {
    const int count = int(rewards.size());
    // Slot "1" comes with the template and is the model for the others. Slots from an earlier call
    // are kept.
    for (int i = 2; i <= count; i++) {
        const std::string name = std::to_string(i);
        if (!_rewards->Find(name)) _firstSlot->Copy(_rewards)->SetName(name);
    }
    // After five rewards, a list of three turns slots 4 and 5 off. The search stops at the first
    // missing name, so the names must have no gaps.
    for (int i = count + 1; const Ref<Node> rest = _rewards->Find(std::to_string(i)); i++) rest->SetOn(false);
    PropView::ShowList(_rewards, rewards);
    PositionBubble(count);
}

// X offset of the bubble's centre from the tip of its tail.
float RewardsTip::GetRewardTipPos(int count) const {
    // For the type Right, three rewards give -110, four give -190 and five give -270. Left mirrors
    // this.
    const float x = count < 4 ? -110 : 130 - 80 * float(count);
    return fields.TipType == PropTipType::Right ? x : fields.TipType == PropTipType::Left ? -x : 0;
}

// Shifts the bubble so that it stays on screen and over its tail. The tail always points at the root.
void RewardsTip::PositionBubble(int count) {
    const float half = _rewards->GetSize().width / 2, reach = std::max(half - TailMargin, 0.f);
    const float maxX = std::max(World::ScreenSize().width / 2 - half - ScreenMargin, 0.f);
    const float root = node->WorldPosition().x * 100;
    // With a screen 1080 wide, a bubble 600 wide and a root at 400, maxX is 216. Three rewards of
    // type Right ask for 290, which is cut to 216, so the shift is -184 and the tail moves back by
    // 184.
    const float shift = std::clamp(root + std::clamp(GetRewardTipPos(count), -reach, reach), -maxX, maxX) - root;
    _rewards->SetX(shift);
    const char* const shown = Backgrounds[size_t(fields.TipType)];
    for (const char* background : Backgrounds) _rewards->Find(background)->SetOn(background == shown);
    _rewards->Find(shown)->Find("Tail")->SetX(-shift);
}
