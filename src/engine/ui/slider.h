#pragma once
#include "engine/scene/component.h"

// Shows a value by how much of its node's Image can be seen.
class Slider final : public Component {
public:
    struct Fields {
        float value = 1;  // 0 to 1
    } fields;
    float Value() const { return fields.value; }
    void SetValue(float value);
    void OnCreate() override;
};
