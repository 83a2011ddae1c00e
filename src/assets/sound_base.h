// Sound effects by name: SoundBase::Play("get_props").
#pragma once
#include <map>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/audio/audio.h"
#include "engine/scene/part.h"

struct AudioClipEx {
    AudioClipRef clip;
    float volume = 1;
};

// Template fields: a group of the sound library, and the volumes that differ from 1.
struct AudioList {
    std::string sounds;
    std::map<std::string, float> volumes;
};
const std::vector<std::string>& SoundNames(const std::string& group);
AudioClipEx LoadSound(const AudioList& list, const std::string& name);

class SoundBase : public Component {
public:
    AudioList fields;                       // always loaded
    static inline Ref<SoundBase> Instance;  // survives scenes; null if sound has been off since startup

    // Does nothing without an Instance, while sound is off, or for an unknown name. With `interval`, a repeat within
    // 0.1 s is dropped. Quick repeats play the sound's "_step" variants, if it has any.
    static void Play(const std::string& name, bool interval = true);
    static void StopSound();
    // These sounds are released with the current scene.
    static void LoadBuildSounds();
    static void LoadGameSounds();

    void LoadAudios(const AudioList& list);
    void ReleaseAudios(const AudioList& list);

    void OnCreate() override;
    void OnStart() override;

private:
    struct Sound {
        AudioClipEx audio;     // empty once it is released; the rest is remembered for the next scene
        double lastPlay = -1;  // seconds
        int steps = 1;
        int step = 0, beginning = 0;  // the last one played, and the first one of its series
    };
    void PlayClip(const std::string& name, bool interval);
    void OnSoundOnOff();

    Part<AudioSource> _source{this, ""};
    std::unordered_map<std::string, Sound> _dicAudios;
};

// Keeps a group of sounds loaded while this component exists.
class SoundList final : public Component {
public:
    AudioList fields;
    void OnStart() override;
    void OnDestroy() override;
};
