// A list of outfits that slides in from the side of the wardrobe.
#pragma once
#include <map>
#include <vector>

#include "engine/clips/tween.h"
#include "engine/scene/part.h"
#include "home/wardrobe/role_clothes_item.h"
#include "ui/popups/blank_click.h"

class ClothesList final : public Component {
public:
    static constexpr Point Away = {300, 0};  // out of the screen
    static constexpr double SlideTime = 0.3, SlideGap = 0.15;
    struct Fields {
        int type = 1;  // of the outfits
    } fields;
    Listeners<int> OnSelect;  // an outfit

    void Fill();  // once
    // Computes the sort values of these outfits anew, sorts from the shown order, and makes new cells.
    void ReSort(const std::vector<int>& changed);
    void ShowWorn();
    const std::vector<int>& Outfits() const { return _outfits; }  // in the shown order
    Ref<Node> Cell(int place) const { return _content->Child(place); }

    Tween Open();  // ends on arrival
    void Close();
    void CloseNow();
    Ref<BlankClick> Closer() const { return _closer; }

private:
    Part<Node> _content{this, "Viewport/Content"};
    Part<BlankClick> _closer{this, ""};
    std::vector<int> _outfits;
    std::map<int, int> _sortValues;
    Point _place;  // when open
};
