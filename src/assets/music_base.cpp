/*
 * Plays one looping piece at a time from a single audio source that the static calls reach through
 * Instance. Stop works out where the current piece will go on and Play starts there, so Stop has
 * to run while _piece still names the old piece.
 */
#include "assets/music_base.h"

#include <algorithm>

#include "assets/sound_base.h"
#include "core/event_bus.h"
#include "core/time_util.h"
#include "engine/data/records.h"
#include "engine/io/files.h"
#include "engine/scene/registered.h"
#include "foundation/cache.h"
#include "foundation/saves/setting_data.h"

namespace {

const Registered<MusicBase> MusicBaseClass("MusicBase");

constexpr int64_t ChristmasBegins = 1702598400, ChristmasEnds = 1705276801;  // 15 December 2023, 15 January

}  // namespace

bool MusicBase::IsShowChristmasBgAndSound() {
    // The start second counts as Christmas, the end second does not.
    return TimeUtil::Now() >= ChristmasBegins && TimeUtil::Now() < ChristmasEnds;
}

void MusicBase::OnCreate() {
    if (Instance) return node->Destroy();
    Instance = this;
    _source->loops = true;
    ReadRecord(ParseJson(ReadAsset("sounds/sections.json").value_or("")), _sections);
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
    if (Instance) Instance->Stop();
}

void MusicBase::Stop() {
    if (_source->IsPlaying()) {
        const std::vector<double>& sections = _sections[_piece];
        // With sections at 0, 20 and 45, stopping at 30 stores 45; stopping at 50 finds no later
        // section and stores 0. A piece without sections also restarts at 0.
        const auto next = std::ranges::upper_bound(sections, _source->Position());
        _begins[_piece] = next != sections.end() ? *next : 0;
    }
    _source->Stop();
}

void MusicBase::PlayOneShot(size_t index) {
    const std::vector<std::string>& names = SoundNames(fields.sounds);
    // An index beyond the list leaves the current piece playing.
    if (index >= names.size()) return;
    Stop();
    _piece = names[index];
    const AudioClipEx music = LoadSound(fields, _piece);
    _source->SetClip(music.clip);
    _source->SetVolume(music.volume);
    // The clip is set even while music is off, so OnMusicOnOff can start it later.
    if (Setting().MusicFlag) Play();
}

void MusicBase::OnMusicOnOff() {
    if (Setting().MusicFlag) {
        _source->SetVolume(1);
        Play();
    } else {
        Stop();
    }
}
