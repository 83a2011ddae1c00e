#include "assets/music_base.h"

#include "assets/sound_base.h"
#include "core/event_bus.h"
#include "core/time_util.h"
#include "engine/scene/registered.h"
#include "foundation/cache.h"
#include "foundation/saves/setting_data.h"

namespace {

const Registered<MusicBase> MusicBaseClass("MusicBase");

constexpr int64_t ChristmasBegins = 1702598400, ChristmasEnds = 1705276801;  // 15 December 2023, 15 January

}  // namespace

bool MusicBase::IsShowChristmasBgAndSound() {
    return TimeUtil::Now() >= ChristmasBegins && TimeUtil::Now() < ChristmasEnds;
}

void MusicBase::OnCreate() {
    if (Instance) return node->Destroy();
    Instance = this;
    _source->loops = true;
    EnumEvent::Register(EventDefine::MusicOnOff, {this, &MusicBase::OnMusicOnOff});
}

void MusicBase::OnStart() {
    if (Cache.IsMainScene()) PlayMainMusic();
    if (Cache.IsGameScene()) PlayGameMusic();
}

void MusicBase::PlayMainMusic() {
    if (Instance) Instance->PlayOneShot(IsShowChristmasBgAndSound() ? 2 : 1);
}

void MusicBase::PlayGameMusic() {
    if (Instance) Instance->PlayOneShot(0);
}

void MusicBase::StopMusic() {
    if (Instance) Instance->_source->Stop();
}

void MusicBase::PlayOneShot(size_t index) {
    const std::vector<std::string>& names = SoundNames(fields.sounds);
    if (index >= names.size()) return;
    const AudioClipEx music = LoadSound(fields, names[index]);
    _source->Stop();
    _source->SetClip(music.clip);
    _source->SetVolume(music.volume);
    if (Setting().MusicFlag) _source->Play();
}

void MusicBase::OnMusicOnOff() {
    if (Setting().MusicFlag) {
        _source->SetVolume(1);
        _source->Play();
    } else {
        _source->Stop();
    }
}
