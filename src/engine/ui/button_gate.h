// One check for all buttons of a branch: while it answers false, presses on them are ignored.
#pragma once
#include "engine/base/delegate.h"
#include "engine/scene/component.h"

class ButtonGate final : public Component {
public:
    Delegate<bool()> isOpen;
};
