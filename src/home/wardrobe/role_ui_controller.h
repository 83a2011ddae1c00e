// Animates the girl in the rooms and in the wardrobe. When enabled, she puts on the player's saved outfit.
#pragma once
#include "assets/role_define.h"
#include "engine/clips/clip_player.h"
#include "engine/clips/skins.h"
#include "engine/scene/part.h"

class RoleUIController final : public Component {
public:
    void Wear(int outfit);
    void PlayIdleAni() { _clips->Play(RoleDefine::GirlActionDressStandupt); }
    // These play once, then return to the idle animation.
    void PlayDressGreet() { _clips->Play(RoleDefine::GirlActionDressGreet); }
    void PlayDressLike() { _clips->Play(RoleDefine::GirlActionDressLike); }
    void PlayCheer() { PlayOnce(RoleDefine::GirlAcitonCheer); }
    void PlayOnce(const char* clip) { _clips->Play(clip, {.loop = false}); }
    bool IsIdle() const { return _clips->Current() == RoleDefine::GirlActionDressStandupt; }

    void OnCreate() override { _clips->ended.Add({this, &RoleUIController::OnMoodComplete}); }
    void OnEnable() override;

private:
    void OnMoodComplete(const std::string& clip);

    Part<Skins> _skins{this, ""};
    Part<Clips> _clips{this, ""};
};
