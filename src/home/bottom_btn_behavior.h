// A tab of the home's bar: the chosen one stands higher, is larger and shows its name.
#pragma once
#include "engine/clips/tween.h"

class BottomBtnBehavior final : public Component {
public:
    struct Fields {
        Ref<Node> text, image;
    } fields;
    void InitStatus(bool selected);
    void SetStatus(bool selected);  // with an animation

private:
    void Show(bool selected);
    Tween _scaling;
    bool _selected = false;
};
