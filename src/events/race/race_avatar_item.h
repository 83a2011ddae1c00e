// A racer's avatar in its frame. The player's follows the chosen one.
#pragma once
#include <optional>

#include "assets/dynamic_image.h"
#include "engine/scene/part.h"

class RaceAvatarItem final : public Component {
public:
    void InitRaceAvatarItem(size_t index);  // in the current round's list
    void OnCreate() override;
    void OnDestroy() override;

private:
    void UpdateRaceAvatarItem();

    Part<Image> _avatarImg{this, "Avatar"};
    std::optional<DynamicImageSprite> _avatar, _frame;
    std::optional<size_t> _index;
};
