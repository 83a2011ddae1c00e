// The girl who presents the magic hats, and the light of her wand.
#pragma once
#include <string>

#include "engine/clips/clip_player.h"
#include "engine/scene/part.h"

class MagicGirlCtrl final : public Component {
public:
    struct Fields {
        std::string role;  // the child with her jointed figure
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
