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

constexpr float ScreenMargin = 24;

}  // namespace

void RewardsTip::Open(Ref<Node> root, Ref<Button> opener, std::span<const int> rewards, const char* key) {
    const Ref<RewardsTip> known = root->GetBelow<RewardsTip>();
    const Ref<RewardsTip> tip = known ? known : Assets::Make(key, root)->Get<RewardsTip>();
    EffectMgr::OpenTip(root, opener);
    tip->Fill(rewards);
}

void RewardsTip::Fill(std::span<const int> rewards) {
    const int count = int(rewards.size() / 2);
    const Ref<Node> first = _rewards->Find("1");
    for (int i = 2; i <= count; i++) {
        const std::string name = std::to_string(i);
        if (!_rewards->Find(name)) first->Copy(_rewards)->SetName(name);
    }
    for (int i = count + 1; const Ref<Node> rest = _rewards->Find(std::to_string(i)); i++) rest->SetOn(false);
    PropView::ShowList(_rewards, rewards);
    Place();
}

// Moved sideways as far as the screen wants it; the tail stays where it points.
void RewardsTip::Place() {
    const float room = std::max((World::ScreenSize().width - _rewards->GetSize().width) / 2 - ScreenMargin, 0.f);
    const float middle = node->WorldPosition().x * 100, shift = std::clamp(middle, -room, room) - middle;
    _rewards->SetX(shift);
    const Ref<Node> ground = _rewards->Find("Middle"), tail = ground->Find("Tail");
    ground->SetOn(true);
    tail->SetAt({-shift, tail->At().y});
}
