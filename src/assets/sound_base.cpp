#include "assets/sound_base.h"

#include "assets/aab_util.h"
#include "core/event_bus.h"
#include "engine/base/log.h"
#include "engine/data/value.h"
#include "engine/io/files.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/time/clocks.h"
#include "engine/ui/control.h"
#include "foundation/cache.h"
#include "foundation/saves/setting_data.h"

namespace {

constexpr double ShortestInterval = 0.0995;  // seconds; just under 0.1 to allow for rounding
constexpr double Series = 0.6;               // seconds; a repeat within this time plays the next "_step" variant
constexpr int Beginnings = 3;                // a series begins on one of the first steps, in turn
constexpr int StepsBack = 3;                 // after the last step

// Lets the clips of a view play sounds by name.
class SoundCtrl final : public Component {
public:
    void PlaySound(const std::string& name) { SoundBase::Play(name); }
};

const Registered<SoundBase> PlayerClass("SoundBase");
const Registered<SoundList> ListClass("SoundList");
const Registered<SoundCtrl> CtrlClass("SoundCtrl");
const Operation<SoundCtrl> PlaySound("PlaySound", &SoundCtrl::PlaySound);

struct SoundGroups : Singleton<SoundGroups> {
    std::map<std::string, std::vector<std::string>> names;
    SoundGroups() { ReadRecord(ParseJson(ReadAsset("sounds/groups.json").value_or("")), names); }
};

void PlayClick() {
    SoundBase::Play("common_bubble");
}

bool IsOn() {
    return Setting().SoundFlag;
}

std::string Step(const std::string& name, int step) {
    return step > 1 ? name + "_step" + std::to_string(step) : name;
}

}  // namespace

const std::vector<std::string>& SoundNames(const std::string& group) {
    return SoundGroups::Instance().names[group];
}

AudioClipEx LoadSound(const AudioList& list, const std::string& name) {
    const auto volume = list.volumes.find(name);
    return {LoadAudioClip("sounds/" + name + ".ogg"), volume != list.volumes.end() ? volume->second : 1};
}

void SoundBase::OnCreate() {
    if (Instance) return node->Destroy();
    Instance = this;
    LoadAudios(fields);
    EnumEvent::Register(EventDefine::SoundOnOff, {this, &SoundBase::OnSoundOnOff});
    Control::anyPressed.Add({this, PlayClick});
}

void SoundBase::OnStart() {
    OnSoundOnOff();
    if (!IsOn()) return;
    if (Cache.IsMainScene()) LoadBuildSounds();
    if (Cache.IsGameScene()) LoadGameSounds();
}

void SoundBase::OnSoundOnOff() {
    _source->SetVolume(IsOn() ? 1 : 0);
}

void SoundBase::Play(const std::string& name, bool interval) {
    if (Instance && IsOn()) Instance->PlayClip(name, interval);
}

void SoundBase::PlayClip(const std::string& name, bool interval) {
    const auto known = _dicAudios.find(name);
    if (known == _dicAudios.end() || !known->second.audio.clip) return;
    Sound& sound = known->second;
    const double now = GameTime().unscaledNow, pause = now - sound.lastPlay;
    if (interval && pause < ShortestInterval) return;
    sound.lastPlay = now;
    if (pause > Series) {
        sound.step = sound.beginning = sound.beginning % std::min(sound.steps, Beginnings) + 1;
    } else {
        sound.step = sound.step < sound.steps ? sound.step + 1 : std::max(1, sound.step - StepsBack);
    }
    const AudioClipEx& audio = _dicAudios[Step(name, sound.step)].audio;
    _source->PlayOnce(audio.clip, audio.volume > 0 ? audio.volume : 1);
}

void SoundBase::StopSound() {
    if (Instance) Instance->_source->Stop();
}

void SoundBase::LoadBuildSounds() {
    LogDebug("loading...LoadGameSounds");
    AABUtil::InstantiateMainPrefab("Sounds/BuildSounds.prefab");
}

void SoundBase::LoadGameSounds() {
    LogDebug("loading...LoadGameSounds");
    for (const char* list :
         {"Sounds/GameSounds.prefab", "Sounds/ObstacleSounds.prefab", "Sounds/TargetSounds.prefab"}) {
        AABUtil::InstantiateGamePrefab(list);
    }
}

void SoundBase::LoadAudios(const AudioList& list) {
    for (const std::string& name : SoundNames(list.sounds)) _dicAudios[name].audio = LoadSound(list, name);
    for (const std::string& name : SoundNames(list.sounds)) {
        int& steps = _dicAudios[name].steps;
        while (_dicAudios.contains(Step(name, steps + 1))) steps++;
    }
}

void SoundBase::ReleaseAudios(const AudioList& list) {
    for (const std::string& name : SoundNames(list.sounds)) _dicAudios[name].audio = {};
}

void SoundList::OnStart() {
    if (SoundBase::Instance) SoundBase::Instance->LoadAudios(fields);
}

void SoundList::OnDestroy() {
    if (SoundBase::Instance) SoundBase::Instance->ReleaseAudios(fields);
}
