// The counter bars (gold, stars, attire coins, lives) that a popup can show on its black mask.
#pragma once
#include "engine/scene/node.h"

enum class BarKind { Gold, Star, Attire, Energy };

namespace TopBars {

void Show(Ref<Node> mask, BarKind bar, bool clickable = true);
void HideAll(Ref<Node> mask);
void MoveIn(Ref<Node> mask, BarKind bar);  // slides in to its rest position
void MoveOut(Ref<Node> mask, BarKind bar);
void ResetAll(Ref<Node> mask);  // restores the home scene's positions

}  // namespace TopBars
