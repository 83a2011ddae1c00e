// Sounds by key, played by sources. Runs without a sound device too: then everything is silent.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/component.h"

class AudioClip;  // decoded in the background once, as long as somebody holds it
using AudioClipRef = std::shared_ptr<AudioClip>;
AudioClipRef LoadAudioClip(const std::string& key);  // "sounds/get_props.ogg"; a missing one is silent, with a log line

// Whoever starts the program opens the device, or leaves it. False: there is none.
bool OpenAudio();
void CloseAudio();
void MuteAudio(bool mute);  // while the window is hidden

// A voice of the scene. Plays short sounds over each other, and one clip of its own that may loop.
class AudioSource final : public Component {
public:
    void OnDestroy() override { Stop(); }
    void PlayOnce(const AudioClipRef& clip, float volume = 1);
    void SetClip(AudioClipRef clip) { _clip = std::move(clip); }
    const AudioClipRef& Clip() const { return _clip; }
    bool loops = false;
    void Play();
    void Stop();  // all that it plays
    bool IsPlaying() const;
    float Volume() const { return _volume; }
    void SetVolume(float volume);

private:
    void Start(const AudioClipRef& clip, float volume, bool loop);
    AudioClipRef _clip;
    float _volume = 1;
    int _stops = 0;  // what was asked for before the last stop doesn't begin any more
};
