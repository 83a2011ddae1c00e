// Toggle widget: a checkbox, or a radio button when it has a group.
#pragma once
#include "engine/base/delegate.h"
#include "engine/ui/control.h"

class Toggle final : public Control {
public:
    struct Fields {
        bool on = false;
        std::string mark = "On";  // the child that shows only while it is on
        std::string group;        // at most one of a group is on; a press never switches it off
    } fields;
    Listeners<bool> onChange;

    bool IsOn() const { return fields.on; }
    void SetOn(bool on);  // calls onChange, as a press does; the group's other toggles first

    void OnCreate() override;

protected:
    void OnPressed() override;
    bool ShrinksOnPress() const override { return !fields.on; }

private:
    void ShowMark();
};
