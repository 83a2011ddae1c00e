// Creates the sound and music players on demand, and only while their setting is on.
#include "assets/music_base.h"
#include "assets/sound_base.h"
#include "core/event_bus.h"
#include "engine/assets/assets.h"
#include "engine/scene/world.h"
#include "foundation/saves/setting_data.h"
#include "scenes/install.h"

namespace {

void MakeMusicPlayer() {
    if (Setting().MusicFlag && !MusicBase::Instance) Assets::Make("MusicBase", World::Resident());
}

void MakeSoundPlayer() {
    if (Setting().SoundFlag && !SoundBase::Instance) Assets::Make("SoundBase", World::Resident());
}

void OnSoundOnOff() {
    MakeSoundPlayer();
    SoundBase::Play("common_bubble");
}

}  // namespace

void ListenForAudioSettings() {
    EnumEvent::Register(EventDefine::MusicOnOff, MakeMusicPlayer);
    EnumEvent::Register(EventDefine::SoundOnOff, OnSoundOnOff);
}

void StartHomeAudio() {
    if (SoundBase::Instance) SoundBase::LoadBuildSounds();  // a newly created SoundBase loads them itself
    MusicBase::PlayMainMusic();
}

void LoadLevelSounds() {
    if (SoundBase::Instance) SoundBase::LoadGameSounds();
}

void MakeAudioPlayers() {
    MakeMusicPlayer();
    MakeSoundPlayer();
}
