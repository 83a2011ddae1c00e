// Animates the girl who presents the magic hats, and her wand's trail.
#pragma once
#include <string>

#include "engine/clips/clip_player.h"
#include "engine/scene/part.h"

class MagicGirlCtrl final : public Component {
public:
    struct Fields {
        std::string role;  // name of the child node with her rig
    } fields;

    void PlayIdleAni();
    void PlayWave2Ani();  // cheers, then idles again
    void PlayWaveFailAni();
    void OnCreate() override;

private:
    void OnMoodComplete(const std::string& clip);

    Ref<Clips> _figure;
    Part<Clips> _magicTrailAni{this, "FX_UI_MGirl_MagicTrail"};
};
