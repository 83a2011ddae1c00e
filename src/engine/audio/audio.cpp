#include "engine/audio/audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <mutex>
#include <span>
#include <unordered_map>

#include "engine/audio/audio_watch.h"
#include "engine/audio/vorbis_stream.h"
#include "engine/base/log.h"
#include "engine/io/files.h"
#include "engine/io/thread_pool.h"
#include "engine/scene/registered.h"
#include "engine/time/clocks.h"

namespace {

constexpr int Channels = 32;
constexpr float Loudness = 0.75f;     // several loud effects at once stay below full scale
constexpr double LatestStart = 0.25;  // seconds; a one-shot sound that loads more slowly is dropped
constexpr float FadeOut = 0.4f;       // seconds; a sound that is cut off clicks
constexpr size_t LongFile = 12'000;   // bytes; a longer file is decoded while it plays, to save memory

struct Playing {
    const AudioSource* source = nullptr;
    float volume = 1;
};

bool IsOpen = false;
// The mixer sets its decoder up during the first file after each opening, which would corrupt concurrent decodes.
std::optional<std::once_flag> FirstDecode;
std::array<Playing, Channels> Voices;
std::array<std::atomic<double>, Channels> Positions;  // seconds; only streams move on
std::mutex MuteLock;  // held while the mixer's thread reads IsMuted and pauses all channels
bool IsMuted = false;

const Registered<AudioSource> AudioSourceClass("AudioSource");

void SetChannelVolume(int channel) {
    const Playing& voice = Voices[size_t(channel)];
    const float volume = std::clamp(voice.volume * voice.source->Volume() * Loudness, 0.f, 1.f);
    Mix_Volume(channel, int(volume * MIX_MAX_VOLUME));
}

// The volume of these samples goes evenly from one value to the other. Sound that begins or ends at once clicks.
void Fade(void* buffer, int bytes, float from, float to) {
    const std::span samples(static_cast<Sint16*>(buffer), size_t(bytes) / sizeof(Sint16));
    const float step = (to - from) / float(samples.size());
    for (Sint16& sample : samples) sample = Sint16(float(sample) * (from += step));
}

// The mixer's own fade changes the volume in steps, which crackle.
void FadeOutChannel(int channel) {
    const auto fade = [](int, void* buffer, int bytes, void* data) {
        float& volume = *static_cast<float*>(data);
        const float next = std::max(0.f, volume - float(bytes) / (4 * 44100 * FadeOut));
        Fade(buffer, bytes, volume, next);
        volume = next;
    };
    Mix_RegisterEffect(
        channel, fade, [](int, void* ended) { delete static_cast<float*>(ended); }, new float(1));
    Mix_ExpireChannel(channel, int(FadeOut * 1000) + 100);
    if (!Mix_Playing(channel)) Mix_UnregisterAllEffects(channel);  // it has just ended by itself
}

// Runs in the mixer's thread, on each buffer that is ready for the device.
void FadeWhenMuted(int, void* buffer, int bytes, void*) {
    static float volume = 1;
    const std::lock_guard lock(MuteLock);
    const float next = IsMuted ? 0 : 1;
    if (volume == 1 && next == 1) return;
    Fade(buffer, bytes, volume, next);
    if (next < volume) Mix_Pause(-1);
    volume = next;
}

struct Stream {
    VorbisStream samples;
    bool fadesIn;  // a loop begins amid the end of its last notes
};

// SDL_mixer itself streams only one piece of music at a time, and blocks the caller while that fades out. So a stream
// replaces the samples of a channel that plays silence. It is read, and so decoded, in the mixer's thread.
int PlayStream(const std::shared_ptr<const std::string>& file, bool loop, int milliseconds, double from) {
    static std::array<Uint8, 4096> samples{};
    static Mix_Chunk silence{0, samples.data(), samples.size(), MIX_MAX_VOLUME};
    const int channel = Mix_PlayChannelTimed(-1, &silence, -1, loop ? -1 : milliseconds);
    if (channel < 0) return channel;
    const auto read = [](int playing, void* out, int bytes, void* data) {
        Stream& stream = *static_cast<Stream*>(data);
        stream.samples.Read(static_cast<char*>(out), bytes);
        Positions[size_t(playing)] = stream.samples.Position();
        if (std::exchange(stream.fadesIn, false)) Fade(out, bytes, 0, 1);
    };
    const auto close = [](int, void* ended) { delete static_cast<Stream*>(ended); };
    std::unique_ptr<Stream> stream(new Stream{{file, loop, from}, loop});
    if (Mix_RegisterEffect(channel, read, close, stream.get())) stream.release();
    return channel;
}

bool PlaysFor(const AudioSource* source, int channel) {
    return IsOpen && Voices[size_t(channel)].source == source && Mix_Playing(channel);
}

}  // namespace

class AudioClip : public Object {
public:
    explicit AudioClip(std::string key) : _key(std::move(key)) {}
    ~AudioClip() override {
        if (IsOpen && chunk) Mix_FreeChunk(chunk);  // also halts its channels
    }
    const std::string& Key() const { return _key; }
    void Load(const AudioClipRef& self) {
        if (!IsOpen) return;
        RunInBackground(
            [self] {
                std::optional<std::string> bytes = ReadAsset(self->_key);
                if (!bytes) return;
                const auto file = std::make_shared<const std::string>(std::move(*bytes));
                if (VorbisStream stream(file, false); file->size() > LongFile && stream.Open()) {
                    self->milliseconds = int(stream.Seconds() * 1000);
                    self->file = file;
                    return;
                }
                const auto decode = [&] {
                    self->_decoded = Mix_LoadWAV_RW(SDL_RWFromConstMem(file->data(), int(file->size())), 1);
                };
                std::call_once(*FirstDecode, decode);
                if (!self->_decoded) decode();
            },
            [self] {
                self->chunk = self->_decoded;
                if (!self->chunk && !self->file) LogWarning("sound {}: missing or damaged", self->_key);
                self->isReady = true;
                for (const Action& start : std::exchange(self->waiting, {})) start();
            });
    }
    Mix_Chunk* chunk = nullptr;
    std::shared_ptr<const std::string> file;  // in place of the chunk, if it is long
    int milliseconds = 0;                     // length of the file
    bool isReady = false;
    std::vector<Action> waiting;  // play requests waiting for the decode

private:
    std::string _key;
    Mix_Chunk* _decoded = nullptr;  // written by the worker thread
};

AudioClipRef LoadAudioClip(const std::string& key) {
    static std::unordered_map<std::string, std::weak_ptr<AudioClip>> clips;
    std::weak_ptr<AudioClip>& known = clips[key];
    AudioClipRef clip = known.lock();
    if (clip) return clip;
    clip = std::make_shared<AudioClip>(key);
    known = clip;
    clip->Load(clip);
    return clip;
}

bool OpenAudio() {
    // Streams and fades need this very format, so SDL converts it if the device has another one.
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) || Mix_OpenAudioDevice(44100, AUDIO_S16SYS, 2, 1024, nullptr, 0)) {
        LogWarning("no sound: {}", SDL_GetError());
        return false;
    }
    Mix_AllocateChannels(Channels);
    Mix_RegisterEffect(MIX_CHANNEL_POST, FadeWhenMuted, nullptr, nullptr);
    FirstDecode.emplace();
    return IsOpen = true;
}

void CloseAudio() {
    if (!IsOpen) return;
    Mix_HaltChannel(-1);
    FinishBackground();  // workers may still be decoding with the mixer
    IsOpen = false;      // clips that outlive the mixer leak their chunks until exit
    Mix_CloseAudio();
}

void MuteAudio(bool mute) {
    {
        const std::lock_guard lock(MuteLock);
        IsMuted = mute;
    }
    if (!IsOpen || mute) return;
    for (int channel = 0; channel < Channels; channel++) {
        if (Mix_Paused(channel)) Mix_Resume(channel);  // it would also delay the end of one that wasn't paused
    }
}

void AudioSource::Start(const AudioClipRef& clip, float volume, bool loop, double from) {
    if (!IsOpen || !clip) return;
    if (!clip->isReady) {
        const double asked = GameTime().unscaledNow;
        clip->waiting.push_back({this, [this, clip = std::weak_ptr(clip), volume, loop, from, asked, stops = _stops] {
                                     const bool late = GameTime().unscaledNow - asked > LatestStart;
                                     if (stops == _stops && (loop || !late)) Start(clip.lock(), volume, loop, from);
                                 }});
        return;
    }
    if (!clip->chunk && !clip->file) return;
    const int channel = clip->file ? PlayStream(clip->file, loop, clip->milliseconds, from)
                                   : Mix_PlayChannel(-1, clip->chunk, loop ? -1 : 0);
    if (channel < 0) return;  // all channels are busy: drop the sound
    Voices[size_t(channel)] = {this, volume};
    Positions[size_t(channel)] = from;
    SetChannelVolume(channel);
}

void AudioSource::PlayOnce(const AudioClipRef& clip, float volume) {
    if (clip) OnAudioPlayed()(clip->Key());
    Start(clip, volume, false);
}

void AudioSource::Play(double from) {
    if (_clip) OnAudioPlayed()(_clip->Key());
    Start(_clip, 1, loops, from);
}

void AudioSource::Stop() {
    _stops++;
    if (_clip) OnAudioStopped()(_clip->Key());
    for (int channel = 0; channel < Channels; channel++) {
        if (!PlaysFor(this, channel)) continue;
        Voices[size_t(channel)] = {};
        FadeOutChannel(channel);
    }
}

bool AudioSource::IsPlaying() const {
    for (int channel = 0; channel < Channels; channel++) {
        if (PlaysFor(this, channel)) return true;
    }
    return false;
}

double AudioSource::Position() const {
    for (int channel = 0; channel < Channels; channel++) {
        if (PlaysFor(this, channel)) return Positions[size_t(channel)];
    }
    return 0;
}

void AudioSource::SetVolume(float volume) {
    _volume = volume;
    for (int channel = 0; channel < Channels; channel++) {
        if (PlaysFor(this, channel)) SetChannelVolume(channel);
    }
}

Listeners<const std::string&>& OnAudioPlayed() {
    static Listeners<const std::string&> listeners;
    return listeners;
}

Listeners<const std::string&>& OnAudioStopped() {
    static Listeners<const std::string&> listeners;
    return listeners;
}
