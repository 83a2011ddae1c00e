// Looping background music for the home and levels. Levels are short, so a piece that is played again goes on with the
// section after the one where it was left.
#pragma once
#include <map>
#include <string>
#include <vector>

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
    void Play() { _source->Play(_begins[_piece]); }
    void Stop();
    void OnMusicOnOff();

    std::string _piece;
    std::map<std::string, std::vector<double>> _sections;  // where those of each piece begin, in seconds
    std::map<std::string, double> _begins;                 // where each piece goes on
    Part<AudioSource> _source{this, ""};
};
