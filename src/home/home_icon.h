// An event's button at a side of the home. Its room derives a class from this, with the name that View/HomeView gives;
// a button without a class isn't there.
#pragma once
#include "engine/scene/component.h"

class HomeIcon : public Component {
public:
    virtual bool IsOpen() = 0;   // whether it stands there. Asked when the home begins, before the button is created
    virtual void OnPress() = 0;  // HomeView::Open(...)
    void Judge() { node->SetOn(IsOpen()); }  // when something has changed
};
