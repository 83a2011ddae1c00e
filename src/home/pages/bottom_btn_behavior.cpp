#include "home/pages/bottom_btn_behavior.h"

#include "engine/scene/registered.h"

namespace {

const Registered<BottomBtnBehavior> BottomBtnBehaviorClass("BottomBtnBehavior");

constexpr Point SelectPos = {0, 65};
constexpr float RestScale = 0.8f;

}  // namespace

void BottomBtnBehavior::Show(bool selected) {
    _selected = selected;
    fields.text->SetOn(selected);
    fields.restText->SetOn(!selected);
    fields.image->SetPosition(selected ? SelectPos : Point());
    _scaling.Kill();
}

void BottomBtnBehavior::InitStatus(bool selected) {
    Show(selected);
    fields.image->SetScale(selected ? 1 : RestScale);
}

void BottomBtnBehavior::SetStatus(bool selected) {
    if (selected == _selected) return;
    Show(selected);
    const Ref<Node> image = fields.image;
    _scaling = selected ? Sequence(image).Append(Scale(image, 1.2f, 0.1)).Append(Scale(image, 1, 0.1))
                        : Scale(image, RestScale, 0.2).Ease(Ease::OutBack);
}
