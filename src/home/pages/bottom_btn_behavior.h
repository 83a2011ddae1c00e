// A tab of the home's tab bar. The selected tab is raised, with a larger icon and label.
#pragma once
#include "engine/clips/tween.h"

class BottomBtnBehavior final : public Component {
public:
    struct Fields {
        Ref<Node> text, restText, image;
    } fields;
    void InitStatus(bool selected);
    void SetStatus(bool selected);  // with an animation

private:
    void Show(bool selected);
    Tween _scaling;
    bool _selected = false;
};
