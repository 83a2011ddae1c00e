// The popup that shows a new outfit, above the rewards that came with it. The caller has granted them.
#pragma once
#include <vector>

#include "engine/base/delegate.h"
#include "engine/scene/node.h"
#include "foundation/reward.h"
#include "ui/popups/pop_type.h"

// `rewards`: item, count, item, count, with the outfit as the last pair. `landed` runs when everything has flown home.
// Null when the popup can't be opened.
Ref<Node> ShowRewardsAndClothes(RewardList rewards, PopType type, Action landed = {});
void ShowBoughtOutfit(int outfit, Action landed);  // alone; it collects itself

void DrawOutfit(Ref<Node> card, int outfit);  // its large picture, in "ItemBg" and "ItemIcon"
