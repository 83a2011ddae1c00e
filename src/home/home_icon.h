// An event's button at a side of a page. Its room derives a class from this, with the name that the page's template
// gives; a button without a class isn't there.
#pragma once
#include "engine/scene/component.h"

class HomeIcon : public Component {
public:
    virtual bool IsOpen() = 0;   // whether it stands there. Asked when the page begins, before the button is created
    virtual void OnPress() = 0;  // HomeView::Open(...)
    void Judge() { node->SetOn(IsOpen()); }  // when something has changed
};
void ShowIcons(Ref<Node> column);
