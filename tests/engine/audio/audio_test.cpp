#include "engine/audio/audio.h"

#include <SDL.h>

#include <cmath>
#include <filesystem>

#include "engine/io/files.h"
#include "engine/io/thread_pool.h"
#include "support/scene_test.h"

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
        ProgramFolders().assets = testing::TempDir() + "audio";
        WriteFile(ProgramFolders().assets + "/tone.wav", Tone(441000));
    }
    ~Audio() override {
        CloseAudio();
        SetBackgroundLockstep(false);
        std::filesystem::remove_all(ProgramFolders().assets);
        ProgramFolders() = _before;
    }

private:
    const Folders _before = ProgramFolders();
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

}  // namespace
