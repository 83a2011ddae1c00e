#include <SDL.h>

#include "assets/music_base.h"
#include "assets/sound_base.h"
#include "engine/assets/assets.h"
#include "engine/audio/audio_watch.h"
#include "engine/data/records.h"
#include "engine/io/files.h"
#include "engine/io/thread_pool.h"
#include "engine/os/os.h"
#include "engine/scene/world.h"
#include "engine/ui/control.h"
#include "foundation/saves/setting_data.h"
#include "support/player_test.h"

namespace {

// A small sound library of identical clips, and the music, on SDL's dummy audio driver.
class Sounds : public PlayerTest {
protected:
    Sounds() {
        // Long enough to be still heard when the machine is busy
        const std::filesystem::path baked = Os::ProgramFolder() + "/assets/sounds";
        ProgramFolders().assets = folder / "assets";
        std::filesystem::create_directories(folder / "assets/sounds");
        for (const char* name : {"common_bubble", "alert_show", "get_props", "build_unlock", "game_shoot_bubble",
                                 "game_shoot_bubble_step2", "pop", "pop_step2", "pop_step3", "pop_step4", "pop_step5",
                                 "tick", "tick_step2"}) {
            std::filesystem::copy_file(baked / "level_lose.ogg", folder / "assets/sounds/" + name + ".ogg");
        }
        for (const char* name : {"music_level.ogg", "music_home.ogg", "music_christmas.ogg", "sections.json"}) {
            std::filesystem::copy_file(baked / name, folder / "assets/sounds/" + name);
        }
        WriteFile(folder / "assets/sounds/groups.json", R"({"common": ["common_bubble", "alert_show", "get_props",
                "pop", "pop_step2", "pop_step3", "pop_step4", "pop_step5", "tick", "tick_step2"],
            "BuildSounds": ["build_unlock"], "GameSounds": ["game_shoot_bubble", "game_shoot_bubble_step2"],
            "music": ["music_level", "music_home", "music_christmas"]})");
        for (const std::string list : {"BuildSounds", "GameSounds", "ObstacleSounds", "TargetSounds"}) {
            WriteFile(folder / "assets/views/Sounds/" + list + ".json",
                      R"({"SoundList": {"sounds": ")" + list + R"("}})");
        }
        SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
        SetBackgroundLockstep(true);
        EXPECT_TRUE(OpenAudio());
    }
    ~Sounds() override {
        World::Reset();
        CloseAudio();
        SetBackgroundLockstep(false);
    }
    template <class Player>
    static Ref<AudioSource> Make(const char* sounds) {
        const Ref<Node> node = Node::Make("player", World::Resident());
        node->SetOn(false);
        const Ref<AudioSource> source = node->Add<AudioSource>();
        node->Add<Player>()->fields.sounds = sounds;
        node->SetOn(true);
        Wait(2);
        return source;
    }
    bool IsHeard(const std::string& name, bool interval = true) {  // stops earlier sounds first
        SoundBase::StopSound();
        SoundBase::Play(name, interval);
        return SoundBase::Instance->node->Get<AudioSource>()->IsPlaying();
    }
    void NoteSteps(const Ref<AudioSource>& player) {
        OnAudioPlayed().Add({player.Get(), [this](const std::string& file) {
                                 const size_t step = file.find("_step");
                                 steps += step == file.npos ? '1' : file[step + 5];
                             }});
    }
    std::string steps;
    static void Wait(int frames) {
        for (int i = 0; i < frames; i++) World::RunFrame(0.05);
    }
};

TEST_F(Sounds, AreNotRepeatedWithinATenthOfASecond) {
    SoundBase::Play("alert_show");  // no instance yet
    Make<SoundBase>("common");
    EXPECT_TRUE(IsHeard("alert_show"));
    EXPECT_TRUE(IsHeard("get_props"));
    Wait(1);
    EXPECT_FALSE(IsHeard("alert_show"));
    EXPECT_TRUE(IsHeard("alert_show", false));
    Wait(1);
    EXPECT_FALSE(IsHeard("alert_show"));
    Wait(1);
    EXPECT_TRUE(IsHeard("alert_show"));
    EXPECT_FALSE(IsHeard("no such sound"));
    SoundBase::StopSound();
    Control::anyPressed();
    EXPECT_TRUE(SoundBase::Instance->node->Get<AudioSource>()->IsPlaying());
}

TEST_F(Sounds, QuickRepeatsRarelySoundTheSame) {
    NoteSteps(Make<SoundBase>("common"));
    struct Case {
        const char* name;
        const char* steps;  // of four series, with a pause before each
    };
    for (const Case& c : {Case{"pop", "1234523 2345234 3452345 1234523"},
                          {"tick", "1212121 2121212 1212121 2121212"},
                          {"alert_show", "1111111 1111111 1111111 1111111"}}) {
        steps.clear();
        for (int series = 0; series < 4; series++) {
            if (series) steps += ' ';
            for (int i = 0; i < 7; i++) {
                SoundBase::Play(c.name);
                Wait(3);
            }
            Wait(20);
        }
        EXPECT_EQ(steps, c.steps) << c.name;
    }
}

TEST_F(Sounds, OfALevelSoundDifferentInTheNext) {
    NoteSteps(Make<SoundBase>("common"));
    for (int level = 0; level < 3; level++) {
        World::SwitchScene("level", [](Ref<Node>) {});
        Wait(3);
        SoundBase::LoadGameSounds();
        Wait(20);
        SoundBase::Play("game_shoot_bubble");
    }
    EXPECT_EQ(steps, "121");
}

TEST_F(Sounds, FollowTheSettingAtOnce) {
    const Ref<AudioSource> player = Make<SoundBase>("common");
    Setting().SoundOnOff(false);
    EXPECT_EQ(player->Volume(), 0);
    EXPECT_FALSE(IsHeard("alert_show"));
    Setting().SoundOnOff(true);
    EXPECT_EQ(player->Volume(), 1);
    EXPECT_TRUE(IsHeard("alert_show"));
}

TEST_F(Sounds, AreReleasedWithTheirScene) {
    Make<SoundBase>("common");
    EXPECT_FALSE(IsHeard("build_unlock"));
    SoundBase::LoadBuildSounds();
    SoundBase::LoadGameSounds();
    Wait(2);
    EXPECT_TRUE(IsHeard("build_unlock"));
    EXPECT_TRUE(IsHeard("game_shoot_bubble"));
    World::SwitchScene("next", [](Ref<Node>) {});
    Wait(3);
    EXPECT_FALSE(IsHeard("build_unlock"));
    EXPECT_TRUE(IsHeard("alert_show"));
}

TEST_F(Sounds, MusicIsLoopedAndRememberedWhileItIsOff) {
    const Ref<AudioSource> player = Make<MusicBase>("music");
    MusicBase::PlayMainMusic();
    Wait(1);
    EXPECT_TRUE(player->IsPlaying());
    EXPECT_EQ(player->Clip(), LoadSound({}, "music_home").clip);
    Setting().MusicOnOff(false);
    EXPECT_FALSE(player->IsPlaying());
    MusicBase::PlayGameMusic();
    Wait(1);
    EXPECT_FALSE(player->IsPlaying());
    Setting().MusicOnOff(true);
    EXPECT_TRUE(player->IsPlaying());
    EXPECT_EQ(player->Clip(), LoadSound({}, "music_level").clip);
    clock->utcMilliseconds = 1703000000'000;  // Christmas 2023
    MusicBase::PlayMainMusic();
    EXPECT_EQ(player->Clip(), LoadSound({}, "music_christmas").clip);
    MusicBase::StopMusic();
}

TEST_F(Sounds, MusicGoesOnWithTheSectionAfterTheOneWhereItWasLeft) {
    std::map<std::string, std::vector<double>> sections;
    ReadRecord(ParseJson(ReadAsset("sounds/sections.json").value()), sections);
    std::vector<double> begins = sections["music_level"];
    ASSERT_GT(begins.size(), 2);
    begins.push_back(0);
    const Ref<AudioSource> player = Make<MusicBase>("music");
    for (const double begin : begins) {
        MusicBase::PlayGameMusic();
        Wait(1);
        EXPECT_NEAR(player->Position(), begin, 5);
        MusicBase::PlayMainMusic();
        Wait(1);
    }
}

TEST_F(Sounds, EachPieceOfMusicHasItsVolume) {
    const Ref<AudioSource> player = Make<MusicBase>("music");
    MusicBase::Instance->fields.volumes = {{"music_home", 0.5f}, {"music_level", 0}};
    MusicBase::PlayMainMusic();
    EXPECT_EQ(player->Volume(), 0.5f);
    MusicBase::PlayGameMusic();
    EXPECT_EQ(player->Volume(), 0);
}

}  // namespace
