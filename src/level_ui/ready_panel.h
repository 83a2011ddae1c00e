// What an event shows below the page before a level. Its room derives a class from this, with the name that the page's
// template gives; without one nothing is there.
#pragma once
#include "engine/scene/component.h"

class ReadyPanel : public Component {
public:
    virtual bool IsWanted() = 0;  // asked at home only
    virtual void Refresh() = 0;   // it is about to be seen
};
