#include "engine/ui/toggle.h"

#include <algorithm>

#include "engine/scene/registered.h"

namespace {

const Registered<Toggle> ToggleClass("Toggle");

std::vector<Ref<Toggle>> Grouped;  // every toggle that was created or switched on

void Join(Toggle& toggle) {
    if (std::ranges::find(Grouped, Ref<Toggle>(&toggle)) != Grouped.end()) return;
    std::erase_if(Grouped, [](const Ref<Toggle>& known) { return !known; });
    Grouped.push_back(&toggle);
}

}  // namespace

void Toggle::OnCreate() {
    Join(*this);
    ShowMark();
}

void Toggle::SetOn(bool on) {
    if (fields.on == on) return;
    fields.on = on;
    ShowMark();
    if (on && !fields.group.empty()) {
        Join(*this);
        for (const Ref<Toggle>& other : std::vector(Grouped)) {
            if (other && other != Ref<Toggle>(this) && other->fields.group == fields.group) other->SetOn(false);
        }
    }
    onChange(on);
}

void Toggle::OnPressed() {
    if (!fields.on || fields.group.empty()) SetOn(!fields.on);
}

void Toggle::ShowMark() {
    if (const Ref<Node> mark = node->Find(fields.mark)) mark->SetOn(fields.on);
}
