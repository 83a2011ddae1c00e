// Base class of the tooltip on the pre-level popup that explains the reward multiplier. The event whose items are
// multiplied provides the subclass.
#pragma once
#include "engine/scene/component.h"

class MultipleTip : public Component {
public:
    virtual void AddMultiple(int multiple) = 0;
};
