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
    static constexpr Point Away = {300, 0};  // offset that moves it off screen
    static constexpr double SlideTime = 0.3, SlideGap = 0.15;
    struct Fields {
        int type = 1;  // lists the outfits with this Type
    } fields;
    Listeners<int> OnSelect;  // called with the outfit's id

    void Fill();  // call once
    // Recomputes the sort keys of `changed`, sorts starting from the current order, and recreates the cells.
    void ReSort(const std::vector<int>& changed);
    void ShowWorn();
    void Deselect(int except = 0);                                // every cell but that outfit's
    const std::vector<int>& Outfits() const { return _outfits; }  // in display order
    Ref<Node> Cell(int index) const { return _content->Child(index); }

    Tween Open();  // the tween ends when the list has slid in
    void Close();
    void CloseNow();
    Ref<BlankClick> Closer() const { return _closer; }

private:
    void FitBackground();  // on a tall screen it ends with the last row

    Part<Node> _content{this, "Viewport/Content"}, _background{this, "Ground"};
    Part<BlankClick> _closer{this, ""};
    std::vector<int> _outfits;
    std::map<int, int> _sortValues;
    Point _openPosition;
};
