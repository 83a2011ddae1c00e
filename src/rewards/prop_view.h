// An item in a slot (ui/ItemSlot, ui/TipSlot, ui/ItemSprite): its picture, and how much of it in the item's own way.
//     PropView::Show(slot, PropID::InfiniteLife, 1800);
#pragma once
#include <span>
#include <string>
#include <vector>

#include "engine/graphics/picture.h"
#include "engine/scene/component.h"
#include "foundation/prop_id.h"

class PropView final : public Component {
public:
    static Ref<PropView> Show(Ref<Node> slot, PropID id, int num, bool isLarge = false);  // isLarge: its large picture
    // Of a list item, count, item, count, in the root's children "1", "2" and so on.
    static std::vector<Ref<PropView>> ShowList(Ref<Node> root, std::span<const int> rewards);
    static Picture SmallPicture(PropID id);
    static Picture LargePicture(PropID id);

    PropID Id() const { return _id; }
    int Num() const { return _num; }
    void TurnToGray() { Tint(0.45f); }
    void TurnToNormal() { Tint(1); }

private:
    void Tint(float light);

    PropID _id{};
    int _num = 0;
};

std::string RewardTime(int seconds);  // "30m", "2h", "1h30m"
