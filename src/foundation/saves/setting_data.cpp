#include "foundation/saves/setting_data.h"

#include "core/event_bus.h"
#include "core/vl_language.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/saved_fields.h"
#include "foundation/tables/global_config.h"

namespace {

const RegisterRecord<SettingData> SettingDataRecord(RecordOwner::Player, 1);

}  // namespace

std::string SettingData::GetKey() const {
    return GlobalConfig::SettingDBName;
}

void SettingData::SoundOnOff(bool on) {
    SoundFlag = on;
    EnumEvent::Dispatch(EventDefine::SoundOnOff);
    Save();
}

void SettingData::MusicOnOff(bool on) {
    MusicFlag = on;
    EnumEvent::Dispatch(EventDefine::MusicOnOff);
    Save();
}

void SettingData::RoleOnOff(bool on) {
    RoleFlag = on;
    EnumEvent::Dispatch(EventDefine::RoleOnOff);
    Save();
}

void SettingData::SetLanguage(VLLanguageType language) {
    Lang = language;
    EnumEvent::Dispatch(EventDefine::LanguageChange);
    Save();
}

VLLanguageType SettingData::GetLanguage() const {
    const auto wanted = Lang == VLLanguageType::None ? VLLanguageManager::CurrentSystemLanguage() : Lang;
    return VLLanguageManager::IsSupportLanguage(wanted) ? wanted : VLLanguageType::English;
}

void SettingData::SetAdsAppCode() {
    AdsAppCode = GlobalConfig::BundleVersionCode;
    Save();
}

SettingData& Setting() {
    return DataManager::Get<SettingData>();
}
