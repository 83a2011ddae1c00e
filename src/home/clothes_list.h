// A list of outfits that comes in from the side of the wardrobe.
#pragma once
#include <vector>

#include "engine/clips/tween.h"
#include "engine/scene/part.h"
#include "home/role_clothes_item.h"

class ClothesList final : public Component {
public:
    static constexpr Point Away = {300, 0};  // out of the screen
    static constexpr double SlideTime = 0.3, SlideGap = 0.15;
    struct Fields {
        int type = 1;  // of the outfits
    } fields;
    Listeners<int> OnSelect;  // an outfit

    void Fill();  // anew, in today's order
    void RefreshMarks();
    bool HasTip() const;           // one of them is new to the player
    std::string Progress() const;  // "2/6": how many the player has
    void Open();
    void Close();
    void CloseNow();

private:
    Part<Node> _content{this, "Viewport/Content"};
    std::vector<Ref<RoleClothesItem>> _cells;
    std::optional<Point> _place;  // when open
};
