#include "ui/widgets/count_badge.h"

#include <algorithm>

void FitBadge(Node& badge, Text& number) {
    constexpr float Margins = 0.45f;  // of the height; the ring and some air
    const float height = badge.GetSize().height;
    const float words = number.node->IsOn() ? number.ContentSize()->width : 0;
    badge.SetSize({std::max(height, words + Margins * height), height});
}
