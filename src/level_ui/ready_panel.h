// What events and offers add below the page before a level, and below the offer to go on after a defeat. Their rooms
// derive a class from this, with the name that the page's template gives; without one nothing is there.
#pragma once
#include "engine/scene/component.h"

class ReadyPanel : public Component {
public:
    virtual bool IsWanted() = 0;       // before a level: asked at home only
    virtual void Refresh() = 0;        // it is about to be seen
    virtual void ClearIAPForView() {}  // the player goes on without this offer
};
