#include "engine/audio/audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <atomic>
#include <cmath>
#include <span>

#include "engine/audio/vorbis_stream.h"
#include "engine/io/files.h"
#include "engine/io/thread_pool.h"
#include "engine/os/os.h"
#include "support/scene_test.h"
#include "support/temp_folder.h"

namespace {

std::string Tone(int samples) {  // a WAV file, 16 bit, mono
    std::string bytes = "RIFF....WAVEfmt ";
    const auto add = [&](uint32_t value, int size) {
        for (int i = 0; i < size; i++) bytes += char(value >> (8 * i));
    };
    for (auto [value, size] : {std::pair{16u, 4}, {1u, 2}, {1u, 2}, {44100u, 4}, {88200u, 4}, {2u, 2}, {16u, 2}}) {
        add(value, size);
    }
    bytes += "data";
    add(uint32_t(samples) * 2, 4);
    for (int i = 0; i < samples; i++) add(uint32_t(int(3000 * std::sin(i * 0.06))), 2);
    for (int i = 0; i < 4; i++) bytes[size_t(4 + i)] = char((bytes.size() - 8) >> (8 * i));
    return bytes;
}

class Audio : public SceneTest {
protected:
    Audio() {
        SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
        SetBackgroundLockstep(true);
        ProgramFolders().assets = _folder / "assets";
        WriteFile(ProgramFolders().assets + "/tone.wav", Tone(132261));  // whole waves, so that it loops smoothly
    }
    ~Audio() override {
        CloseAudio();
        SetBackgroundLockstep(false);
    }

private:
    const TempFolder _folder;
};

// Hears what the device gets.
class Listener {
public:
    Listener() {
        const auto listen = [](void* self, Uint8* out, int size) {
            static_cast<Listener*>(self)->Hear({reinterpret_cast<Sint16*>(out), size_t(size) / 2});
        };
        Mix_SetPostMix(listen, this);
    }
    ~Listener() { Mix_SetPostMix(nullptr, nullptr); }
    bool Becomes(bool heard) const {
        for (int i = 0; i < 3000 && _isHeard != heard; i++) SDL_Delay(10);
        return _isHeard == heard;
    }

    std::atomic<int> edge = 0;  // the loudest sample next to silence: a jump there clicks
    std::atomic<int> bend = 0;  // the sharpest bend of the wave: steps in the volume crackle

private:
    void Hear(std::span<const Sint16> samples) {
        const bool heard = std::ranges::any_of(samples, std::identity());
        if (heard != _isHeard) edge = std::max<int>(edge, std::abs(heard ? samples[0] : _last));
        int sharpest = 0;
        for (size_t i = 0; i < samples.size(); i += 2) {
            sharpest = std::max(sharpest, std::abs(samples[i] - 2 * _last + _before));
            _before = std::exchange(_last, samples[i]);
        }
        bend = std::max<int>(bend, sharpest);
        _isHeard = heard;
    }

    std::atomic<bool> _isHeard = false;
    int _last = 0, _before = 0;
};

TEST_F(Audio, ASourcePlaysWhatWasLoadedUntilItIsStopped) {
    const Ref<AudioSource> source = scene->Add<AudioSource>();
    source->PlayOnce(LoadAudioClip("tone.wav"));  // before the device is open: silence
    EXPECT_FALSE(source->IsPlaying());
    ASSERT_TRUE(OpenAudio());
    const AudioClipRef clip = LoadAudioClip("tone.wav");
    source->PlayOnce(clip);
    EXPECT_FALSE(source->IsPlaying());  // still being decoded
    RunFrames(1);
    EXPECT_TRUE(source->IsPlaying());
    source->Stop();
    EXPECT_FALSE(source->IsPlaying());
    source->SetClip(clip);
    source->loops = true;
    source->Play();
    EXPECT_TRUE(source->IsPlaying());
    source->PlayOnce(LoadAudioClip("missing.wav"));
    RunFrames(1);
    source->node->Destroy();
}

TEST_F(Audio, AStoppedSoundFadesWithoutCrackling) {
    ASSERT_TRUE(OpenAudio());
    Listener listener;
    const Ref<AudioSource> source = scene->Add<AudioSource>();
    source->loops = true;
    source->SetClip(LoadAudioClip("tone.wav"));
    source->Play();
    RunFrames(1);
    EXPECT_TRUE(listener.Becomes(true));
    SDL_Delay(50);
    listener.bend = 0;  // its start was sharp
    source->Stop();
    EXPECT_TRUE(listener.Becomes(false));
    EXPECT_LT(listener.bend, 40);
}

// As it is baked
const std::string& Music() {
    static const std::string file = ReadFile(Os::ProgramFolder() + "/assets/sounds/music_christmas.ogg").value_or("");
    return file;
}

TEST_F(Audio, AStreamLoopsWithoutAGap) {
    const auto read = [](bool loops, double rounds) {
        VorbisStream stream(std::make_shared<const std::string>(Music()), loops);
        EXPECT_TRUE(stream.Open());
        const auto round = size_t(std::llround(stream.Seconds() * 44100)) * 4;
        std::string samples(size_t(rounds * double(round)) / 4 * 4, '?');
        for (size_t at = 0; at < samples.size(); at += 4096) {
            stream.Read(&samples[at], int(std::min<size_t>(4096, samples.size() - at)));
        }
        return std::pair(samples.substr(0, round), samples.substr(round));
    };
    const auto [first, second] = read(true, 1.1);
    EXPECT_TRUE(first.starts_with(second));
    const auto [whole, rest] = read(false, 1.01);
    EXPECT_TRUE(whole == first);
    EXPECT_EQ(rest.find_first_not_of('\0'), rest.npos);
    EXPECT_FALSE(VorbisStream(std::make_shared<const std::string>("damaged"), true).Open());
}

TEST_F(Audio, MonoStreamsPlayOnBothSides) {
    VorbisStream stream(
        std::make_shared<const std::string>(ReadFile(Os::ProgramFolder() + "/assets/sounds/alert_show.ogg").value()),
        false);
    ASSERT_TRUE(stream.Open());
    std::vector<Sint16> samples(size_t(stream.Seconds() * 44100) * 2);
    stream.Read(reinterpret_cast<char*>(samples.data()), int(samples.size() * 2));
    int loudest = 0;
    for (size_t i = 0; i < samples.size(); i += 2) {
        ASSERT_EQ(samples[i], samples[i + 1]);
        if (i < samples.size() / 2) loudest = std::max<int>(loudest, samples[i]);
    }
    EXPECT_GT(loudest, 1000);
    EXPECT_LT(std::abs(samples.back()), 100);  // the end is there, too
}

TEST_F(Audio, LongFilesPlayAsStreamsThatNeverClick) {
    WriteFile(ProgramFolders().assets + "/music.ogg", Music());
    ASSERT_TRUE(OpenAudio());
    const Listener listener;
    const Ref<AudioSource> source = scene->Add<AudioSource>();
    source->loops = true;
    source->SetClip(LoadAudioClip("music.ogg"));
    source->Play(60);
    RunFrames(1);
    EXPECT_TRUE(source->IsPlaying());
    EXPECT_TRUE(listener.Becomes(true));
    EXPECT_GT(source->Position(), 60);
    EXPECT_LT(source->Position(), 70);
    MuteAudio(true);
    EXPECT_TRUE(listener.Becomes(false));
    MuteAudio(false);
    EXPECT_TRUE(listener.Becomes(true));
    source->Stop();
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_TRUE(listener.Becomes(false));
    EXPECT_LT(listener.edge, 10);
}

TEST_F(Audio, MutingForAMomentDoesNotKeepAStoppedSound) {
    ASSERT_TRUE(OpenAudio());
    const Ref<AudioSource> source = scene->Add<AudioSource>();
    source->loops = true;
    source->SetClip(LoadAudioClip("tone.wav"));
    source->Play();
    RunFrames(1);
    while (SDL_GetTicks() < 1500) SDL_Delay(10);
    const Uint32 stopped = SDL_GetTicks();
    source->Stop();
    MuteAudio(true);
    MuteAudio(false);
    while (Mix_Playing(-1)) SDL_Delay(10);
    EXPECT_LT(SDL_GetTicks() - stopped, 1500u);
}

}  // namespace
