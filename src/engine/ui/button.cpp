#include "engine/ui/button.h"

#include "engine/base/log.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/ui/button_gate.h"

namespace {

const Registered<Button> ButtonClass("Button");

}  // namespace

void Button::OnPressed() {
    const Ref<ButtonGate> gate = node->GetAbove<ButtonGate>();
    if (!gate || gate->isOpen()) Click();
}

void Button::Click() {
    const Ref<Button> self = this;  // a handler may close the view
    const Fields held = fields;
    onClick();
    if (held.hide) held.hide->SetOn(false);
    if (held.show) held.show->SetOn(true);
    if (held.call.empty() || !self) return;
    if (!CallOperationAbove(*node, held.call))
        LogError("{} calls \"{}\", which nobody above has", node->Path(), held.call);
}
