// An outfit in a list of the wardrobe.
#pragma once
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/ui/toggle.h"

class RoleClothesItem final : public Component {
public:
    int RoleIndex() const { return _roleIndex; }
    void SetIcon(int outfit);
    void ShowWorn();  // a mark on the one that the player chose
    void ShowTip();   // a badge on one that is new to the player
    static bool HasTip(int outfit);

private:
    Part<Image> _border{this, "Border"}, _icon{this, "Icon"};
    Part<Node> _yesIcon{this, "YesIcon"}, _redPoint{this, "GameObject"};
    int _roleIndex = 0;
};

// Where a missing outfit comes from, or its price; nothing on free ones.
void ShowSource(Ref<Node> label, int outfit);
