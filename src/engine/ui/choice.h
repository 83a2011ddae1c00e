// Drop-down widget.
#pragma once
#include "engine/base/delegate.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "engine/ui/control.h"

// A press lists the options in the child "List"; the child "Label" shows the selected one.
class Choice final : public Control {
public:
    struct Fields {
        std::vector<std::string> options;
    } fields;
    Listeners<int> onChange;

    int Selected() const { return _selected; }
    void SetOptions(std::vector<std::string> options);
    void Select(int index);  // -1: no selection. Calls onChange, as a press does.
    void OnCreate() override { Show(); }

protected:
    void OnPressed() override;

private:
    void Show();
    Part<Text> _label{this, "Label"};
    Ref<Node> _list;  // while it is open
    int _selected = 0;
};
