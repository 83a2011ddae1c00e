#include "engine/ui/slider.h"

#include <algorithm>

#include "engine/graphics/image.h"
#include "engine/scene/registered.h"

namespace {

const Registered<Slider> SliderClass("Slider");

}  // namespace

void Slider::OnCreate() {
    SetValue(fields.value);
}

void Slider::SetValue(float value) {
    fields.value = std::clamp(value, 0.f, 1.f);
    if (const Ref<Image> image = node->Get<Image>()) image->fields.fill.amount = fields.value;
}
