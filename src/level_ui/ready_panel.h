// Base class of the panels that events and offers add to the pre-level and out-of-moves popups. Each registers a
// subclass under the name used in the popup's template; a panel without one is hidden.
#pragma once
#include "engine/scene/component.h"

class ReadyPanel : public Component {
public:
    virtual bool IsWanted() = 0;       // the pre-level popup calls this only at home
    virtual void Refresh() = 0;        // called when it is shown
    virtual void ClearIAPForView() {}  // the player plays on without buying this offer
};
