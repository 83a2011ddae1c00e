// A tip on the page before a hard level that says what the level multiplies. The event that it is about derives from
// it.
#pragma once
#include "engine/scene/component.h"

class MultipleTip : public Component {
public:
    virtual void AddMultiple(int multiple) = 0;
};
