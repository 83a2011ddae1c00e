#include "engine/ui/choice.h"

#include "engine/scene/registered.h"

namespace {

const Registered<Choice> ChoiceClass("Choice");

}  // namespace

void Choice::SetPlace(int place) {
    if (_place == place) return;
    _place = place;
    Show();
    onChange(place);
}

void Choice::OnPressed() {
    if (!fields.options.empty()) SetPlace((_place + 1) % int(fields.options.size()));
}

void Choice::Show() {
    const bool isOne = _place >= 0 && _place < int(fields.options.size());
    if (_label) _label->SetText(isOne ? fields.options[size_t(_place)] : "");
}
