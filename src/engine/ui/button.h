// Button widget.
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
        // Actions set in templates, run after onClick: nodes to hide and show, then an operation to call on the nearest
        // component up the tree that has it.
        std::string call;
        Ref<Node> show, hide;
    } fields;
    Listeners<> onClick;

    void Click();  // simulates a click, even if the button can't be pressed

protected:
    void OnPressed() override;
    bool ShrinksOnPress() const override { return fields.press == PressLook::Scale; }
};
