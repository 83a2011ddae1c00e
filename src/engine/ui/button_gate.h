// Guards all buttons of a subtree: presses are ignored while `isOpen` returns false.
#pragma once
#include "engine/base/delegate.h"
#include "engine/scene/component.h"

class ButtonGate final : public Component {
public:
    Delegate<bool()> isOpen;
};
