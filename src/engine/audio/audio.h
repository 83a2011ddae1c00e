// Audio clips, loaded by key, and the sources that play them. Without a sound device everything works, silently.
#pragma once
#include <memory>
#include <string>

#include "engine/scene/component.h"

// Loaded in the background, and cached while it is referenced. Ogg Vorbis at 44.1 kHz is decoded while it plays, unless
// it is short.
class AudioClip;
using AudioClipRef = std::shared_ptr<AudioClip>;
AudioClipRef LoadAudioClip(const std::string& key);  // "sounds/get_props.ogg"; a missing one warns and is silent

// Optional, at start-up. Returns false if there is no sound device.
bool OpenAudio();
void CloseAudio();
void MuteAudio(bool mute);  // while the window is hidden

// Plays overlapping one-shot sounds, and one clip of its own that may loop. A clip that is still loading starts when it
// is ready.
class AudioSource final : public Component {
public:
    void OnDestroy() override { Stop(); }
    void PlayOnce(const AudioClipRef& clip, float volume = 1);
    void SetClip(AudioClipRef clip) { _clip = std::move(clip); }
    const AudioClipRef& Clip() const { return _clip; }
    bool loops = false;
    void Play(double from = 0);  // seconds into the clip, if it is long
    void Stop();                 // one-shot sounds too; they fade out quickly
    bool IsPlaying() const;
    double Position() const;  // seconds into the long clip that plays, otherwise 0
    float Volume() const { return _volume; }
    void SetVolume(float volume);

private:
    void Start(const AudioClipRef& clip, float volume, bool loop, double from = 0);
    AudioClipRef _clip;
    float _volume = 1;
    int _stops = 0;  // counts Stop calls, which cancel pending play requests
};
