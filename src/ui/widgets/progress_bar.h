// Progress bars whose fill is a stretched child of the track.
#pragma once
#include "engine/scene/node.h"

// Moves the right edge of `fill`: empty at 0, as wide as its parent at 100.
inline void SetBarPercent(Node& fill, float percent) {
    Insets inset = fill.GetPlacement().inset;
    inset.right = fill.Parent()->GetSize().width * (1 - percent / 100);
    fill.SetInset(inset);
}
