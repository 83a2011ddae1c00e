// The music of home and level, looped.
#pragma once
#include <string>

#include "assets/sound_base.h"
#include "engine/scene/part.h"

class MusicBase : public Component {
public:
    AudioList fields;                       // the music of the level, of home, of home at Christmas
    static inline Ref<MusicBase> Instance;  // resident; there is none while music has been off since the start

    // Without a player nothing happens. While music is off they are remembered.
    static void PlayMainMusic();
    static void PlayGameMusic();
    static void StopMusic();
    static bool IsShowChristmasBgAndSound();

    void OnCreate() override;
    void OnStart() override;

private:
    void PlayOneShot(size_t place);
    void OnMusicOnOff();

    Part<AudioSource> _source{this, ""};
};
