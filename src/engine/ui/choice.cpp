#include "engine/ui/choice.h"

#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/ui/button.h"

namespace {

const Registered<Choice> ChoiceClass("Choice");

}  // namespace

void Choice::SetOptions(std::vector<std::string> options) {
    fields.options = std::move(options);
    Show();
}

void Choice::Select(int index) {
    if (_selected == index) return;
    _selected = index;
    Show();
    onChange(index);
}

void Choice::OnPressed() {
    constexpr int InFront = 1000;
    if (_list) return;
    _list = Node::Make("List", node);
    _list->order = InFront;
    const auto addButton = [this](std::string name, Point at, Size size, std::optional<int> index) {
        const Ref<Node> button = Node::Make(std::move(name), _list, at);
        button->SetSize(size);
        button->Add<Image>()->fields.color.alpha = 0;
        button->Add<Button>()->onClick.Add({this, [this, index] {
                                                _list->Destroy();
                                                if (index) Select(*index);
                                            }});
        return button;
    };
    addButton("Outside", {}, {9999, 9999}, {});
    const Size size = node->GetSize();
    const float step = node->WorldPosition().y < 0 ? size.height : -size.height;  // towards the screen's middle
    for (int index = 0; index < int(fields.options.size()); index++) {
        const std::string& words = fields.options[size_t(index)];
        const Ref<Node> entry = addButton(words, {0, step * float(index + 1)}, size, index);
        if (const Ref<Image> look = node->Get<Image>()) entry->Get<Image>()->fields = look->fields;
        entry->Get<Image>()->fields.color = Color();
        _label->node->Copy(entry)->Get<Text>()->SetText(words);
    }
}

void Choice::Show() {
    const bool isOne = _selected >= 0 && _selected < int(fields.options.size());
    if (_label) _label->SetText(isOne ? fields.options[size_t(_selected)] : "");
}
