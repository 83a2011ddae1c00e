// The girl in the rooms and before her mirror. She comes in what the player chose last.
#pragma once
#include "engine/clips/clip_player.h"
#include "engine/clips/skins.h"
#include "engine/scene/part.h"

class RoleUIController final : public Component {
public:
    void Wear(int outfit);
    void PlayDressGreet() { _clips->Play("girl_dress_greet01"); }  // once, then she stands again
    void PlayDressLike() { _clips->Play("girl_dress_like01"); }

    void OnCreate() override;
    void OnEnable() override;

private:
    Part<Skins> _skins{this, ""};
    Part<Clips> _clips{this, ""};
};
