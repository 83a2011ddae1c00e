// A cell in a list of the wardrobe.
#pragma once
#include "engine/graphics/image.h"
#include "engine/scene/part.h"
#include "engine/ui/toggle.h"

class RoleClothesItem final : public Component {
public:
    void SetIcon(int outfit);  // once
    void ShowWorn();           // the tick, if it is the worn outfit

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

// Where a missing outfit comes from, or its price; nothing on free ones.
void ShowSource(Ref<Node> label, int outfit);
