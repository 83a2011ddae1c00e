// Short sounds by name, for everybody: SoundBase::Play("get_props").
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

// In templates: a group of the sound library, and the volumes of those that aren't played at full scale.
struct AudioList {
    std::string sounds;
    std::map<std::string, float> volumes;
};
const std::vector<std::string>& SoundNames(const std::string& group);
AudioClipEx LoadSound(const AudioList& list, const std::string& name);

class SoundBase : public Component {
public:
    AudioList fields;                       // always at hand
    static inline Ref<SoundBase> Instance;  // resident; there is none while sound has been off since the start

    // Silent without a player, while sound is off, and for unknown names. With `interval` a name isn't heard again
    // within a tenth of a second. What comes again soon climbs, if the library has steps of it.
    static void Play(const std::string& name, bool interval = true);
    static void StopSound();
    // The sounds of a scene go with it.
    static void LoadBuildSounds();
    static void LoadGameSounds();

    void LoadAudios(const AudioList& list);
    void ReleaseAudios(const AudioList& list);

    void OnCreate() override;
    void OnStart() override;

private:
    struct Sound {
        AudioClipEx audio;
        double lastPlay = -1;  // seconds
        int step = 1;
    };
    void PlayClip(const std::string& name, bool interval);
    void OnSoundOnOff();

    Part<AudioSource> _source{this, ""};
    std::unordered_map<std::string, Sound> _dicAudios;
};

// A group of sounds that are at hand as long as this exists.
class SoundList final : public Component {
public:
    AudioList fields;
    void OnStart() override;
    void OnDestroy() override;
};
