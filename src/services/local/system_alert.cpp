/*
 * Fills an alert with its texts and makes its buttons by copying one template node, so the number
 * of buttons follows the list. A press closes the alert and then reports which button it was.
 */
#include "services/local/system_alert.h"

#include "engine/scene/registered.h"
#include "engine/ui/button.h"

namespace {

const Registered<SystemAlert> SystemAlertClass("SystemAlert");

}  // namespace

void SystemAlert::Show(const std::string& title, const std::string& message, const std::vector<std::string>& buttons,
                       const std::function<void(int)>& pressed) {
    _title->SetText(title);
    _message->SetText(message);
    for (int index = 0; index < int(buttons.size()); index++) {
        const Ref<Node> button = _button->Copy(_button->Parent());
        button->SetName("Button" + std::to_string(index));
        button->Find("Label")->Get<Text>()->SetText(buttons[size_t(index)]);
        button->SetOn(true);
        // The index is captured by value: with "No" and "Yes", the second button reports 1.
        button->Get<Button>()->onClick.Add({this, [this, pressed, index] {
                                                Close();
                                                pressed(index);
                                            }});
    }
}

bool SystemAlert::OnEscapeClick() {
    Close();
    return true;
}
