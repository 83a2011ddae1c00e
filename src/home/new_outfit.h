// The player has a new outfit: a popup shows it, above what came with it.
#pragma once
#include "rewards/rewards_all_show_view.h"
#include "ui/ui_mgr.h"

// `rewards`: item, count, item, count. None when the popup can't be opened.
Ref<RewardsAllShowView> ShowNewOutfit(int outfit, PopType type, const std::vector<int>& rewards = {});

void DrawOutfit(Ref<Node> card, int outfit);  // its large picture, in "ItemBg" and "ItemIcon"
