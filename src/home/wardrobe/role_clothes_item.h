// One outfit's cell in a wardrobe list.
#pragma once
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/ui/toggle.h"

class RoleClothesItem final : public Component {
public:
    void SetIcon(int outfit);  // call once
    void ShowWorn();           // shows the tick if this outfit is worn

private:
    void SplashItem();
    void ShowNewClothesRedTip();
    void HideNewClothesRedTip();
    bool IsUnseenNewOrHot() const;
    void HideAlReadyShowTip(bool isSelected);

    Part<Image> _border{this, "Border"}, _icon{this, "Icon"};
    Part<Node> _yesIcon{this, "YesIcon"}, _redPoint{this, "GameObject"};
    Ref<Node> _label;
    int _roleIndex = 0;
};

// The outfit's `From`, except that an outfit counts as an event's for as long as one offers it.
int SourceOf(int outfit);

// Fills in the label of an outfit that the player doesn't own: its event or its price. Hides it for free outfits.
void ShowSource(Ref<Node> label, int outfit);
