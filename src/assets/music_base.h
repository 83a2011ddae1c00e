// Looping background music for the home and levels.
#pragma once
#include <string>

#include "assets/sound_base.h"
#include "engine/scene/part.h"

class MusicBase : public Component {
public:
    AudioList fields;                       // in order: level, home, home at Christmas
    static inline Ref<MusicBase> Instance;  // survives scenes; null if music has been off since startup

    // These do nothing without an Instance. While music is off, the chosen track is remembered.
    static void PlayMainMusic();
    static void PlayGameMusic();
    static void StopMusic();
    static bool IsShowChristmasBgAndSound();

    void OnCreate() override;
    void OnStart() override;

private:
    void PlayOneShot(size_t index);
    void OnMusicOnOff();

    Part<AudioSource> _source{this, ""};
};
