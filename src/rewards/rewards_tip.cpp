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
constexpr const char* Grounds[] = {"Middle", "Left", "Right"};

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
    const Ref<Node> first = _rewards->Find("1");
    for (int i = 2; i <= count; i++) {
        const std::string name = std::to_string(i);
        if (!_rewards->Find(name)) first->Copy(_rewards)->SetName(name);
    }
    for (int i = count + 1; const Ref<Node> rest = _rewards->Find(std::to_string(i)); i++) rest->SetOn(false);
    PropView::ShowList(_rewards, rewards);
    Place(count);
}

// The bubble's middle, seen from the point of its tail.
float RewardsTip::GetRewardTipPos(int pairs) const {
    const float x = pairs < 4 ? -110 : 130 - 80 * float(pairs);
    return fields.TipType == PropTipType::Right ? x : fields.TipType == PropTipType::Left ? -x : 0;
}

// It gives way where the screen ends or a short bubble would lose its tail; the tail always points at the root.
void RewardsTip::Place(int pairs) {
    const float half = _rewards->GetSize().width / 2, reach = std::max(half - TailMargin, 0.f);
    const float room = std::max(World::ScreenSize().width / 2 - half - ScreenMargin, 0.f);
    const float root = node->WorldPosition().x * 100;
    const float shift = std::clamp(root + std::clamp(GetRewardTipPos(pairs), -reach, reach), -room, room) - root;
    _rewards->SetX(shift);
    const char* const shown = Grounds[size_t(fields.TipType)];
    for (const char* ground : Grounds) _rewards->Find(ground)->SetOn(ground == shown);
    _rewards->Find(shown)->Find("Tail")->SetX(-shift);
}
