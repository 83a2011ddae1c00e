// Progress bar widget.
#pragma once
#include "engine/scene/component.h"

// Shows its value as the fill amount of its node's Image.
class Slider final : public Component {
public:
    struct Fields {
        float value = 1;  // 0 to 1
    } fields;
    float Value() const { return fields.value; }
    void SetValue(float value);
    void OnCreate() override;
};
