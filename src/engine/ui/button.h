#pragma once
#include <array>

#include "engine/base/delegate.h"
#include "engine/ui/control.h"

enum class PressLook { Scale, None };
inline std::array<std::string_view, 2> NamesOf(PressLook) {
    return {"scale", "none"};
}

class Button final : public Control {
public:
    struct Fields {
        PressLook press = PressLook::Scale;
        // Where no code binds it, after the handlers: an operation of the nearest component above that has it, nodes to
        // switch.
        std::string call;
        Ref<Node> show, hide;
    } fields;
    Listeners<> onClick;

    void Click();  // as if it was pressed, also while it can't be

protected:
    void OnPressed() override;
    bool ShrinksOnPress() const override { return fields.press == PressLook::Scale; }
};
