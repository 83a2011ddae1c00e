// Marks a collider as one of the board's four walls, for the aim's ray casts.
#pragma once
#include <array>
#include <string_view>

#include "engine/scene/component.h"

enum class WallSide { Left, Right, Top, Bottom };
inline std::array<std::string_view, 4> NamesOf(WallSide) {
    return {"left", "right", "top", "bottom"};
}

class AimWall final : public Component {
public:
    struct Fields {
        WallSide side = WallSide::Bottom;
    } fields;
};
