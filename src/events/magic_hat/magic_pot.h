// The bowl before the hats: everything won in the run so far.
#pragma once
#include "engine/scene/component.h"
#include "foundation/prop_id.h"

class MagicPot final : public Component {
public:
    void ShowAll();
    Point ReturnPosInList(PropID id) const;  // in the world, where one that is won will land
    void Add(PropID id);                     // it has landed, and the pot holds it already
};

// Gold shows as a handful of coins.
void ShowMagicProp(Ref<Node> slot, PropID id, int num);
