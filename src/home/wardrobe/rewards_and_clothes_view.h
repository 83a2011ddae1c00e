// Reward popup that shows a new outfit above the rewards that came with it. The caller has already granted them.
#pragma once
#include <vector>

#include "engine/base/delegate.h"
#include "engine/scene/node.h"
#include "foundation/reward.h"
#include "ui/popups/pop_type.h"

// An outfit must be the last of `rewards`, with its id as the count. `landed` runs when everything has flown to its
// target. Returns null if the popup can't be opened.
Ref<Node> ShowRewardsAndClothes(RewardList rewards, PopType type, Action landed = {});
void ShowBoughtOutfit(int outfit, Action landed);  // only the outfit; closes automatically

void DrawOutfit(Ref<Node> card, int outfit);  // sets the card's "ItemBg" and "ItemIcon"
