// The counters that a popup can show on the darkness behind it.
#pragma once
#include "engine/scene/node.h"

enum class BarKind { Gold, Star, Attire, Energy };

namespace TopBars {

void Show(Ref<Node> mask, BarKind bar, bool clickable = true);
void HideAll(Ref<Node> mask);
void MoveIn(Ref<Node> mask, BarKind bar);  // slide to and from its place at rest
void MoveOut(Ref<Node> mask, BarKind bar);
void ResetAll(Ref<Node> mask);  // to their places at home

}  // namespace TopBars
