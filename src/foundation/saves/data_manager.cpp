#include "foundation/saves/data_manager.h"

#include <algorithm>
#include <map>
#include <span>

#include "core/event_bus.h"
#include "core/log_help.h"
#include "core/platform_facts.h"
#include "engine/io/file_writer.h"
#include "engine/io/files.h"
#include "foundation/cache.h"
#include "foundation/remote_config/fire_base_helper.h"
#include "foundation/saves/app_info.h"
#include "foundation/saves/setting_data.h"
#include "foundation/saves/user_module.h"

std::vector<DataManager::Factory>& DataManager::Factories() {
    static std::vector<Factory> factories;
    return factories;
}

DataManager::DataManager() {
    std::multimap<std::pair<RecordOwner, int>, JsonEncryptData*> ordered;
    for (const Factory& factory : Factories()) {
        ordered.emplace(std::pair(factory.owner, factory.order), _records.emplace_back(factory.make()).get());
        _playerRecords += factory.owner == RecordOwner::Player;
    }
    for (const auto& [sortKey, record] : ordered) _ordered.push_back(record);
}

JsonEncryptData* DataManager::Find(std::string_view key) const {
    const auto found = std::ranges::find(_ordered, key, &JsonEncryptData::GetKey);
    return found == _ordered.end() ? nullptr : *found;
}

void DataManager::Init() {
    SaveWriter().Finish();  // an earlier session in this process may still be writing
    SaveWriter().Recover(ProgramFolders().documents);
    if (Cache.IsFirstOpen) {
        InitFirstOpen();
    } else {
        for (JsonEncryptData* record : _ordered) {
            try {  // one bad record must not stop the others from loading
                record->Load();
            } catch (const std::exception& error) {
                LogError("the record {} could not be loaded: {}", record->GetKey(), error.what());
            }
        }
    }
    EnumEvent::Register(EventDefine::ANewDay, {this, &DataManager::OnANewDay});
    auto& user = Get<UserModule>();
    if (user.InitZone()) user.Save();
}

void DataManager::InitFirstOpen() {
    for (JsonEncryptData* record : _ordered) record->InitDefaultData();
    // Save both before UserModule, or a player who quits now would be taken for one from an old version. The version in
    // memory stays empty, so that the first check still dispatches AppVersionChange.
    Get<SettingData>().SetAdsAppCode();
    AppInfo info;
    info.CurrentAppVersionStr = Platform().version;
    info.Save();
}

void DataManager::Save(RecordOwner owner) {
    const std::span all(_ordered);
    const auto records = owner == RecordOwner::Player ? all.first(_playerRecords) : all.subspan(_playerRecords);
    for (const JsonEncryptData* record : records) record->Save();
}

bool DataManager::IsSlowStartUser() {
    const int time = Get<UserModule>().StartUseTime;
    const auto range = FireBaseHelper::Instance().GetArrayValue(RemoteGameInfo::SlowStartRange);
    return time != 0 && range.size() == 2 && range[0] <= time && time <= range[1];
}

void DataManager::OnANewDay() {
    LogHelp::LogDebug(LogLabel::System, "A New Day!");
    for (JsonEncryptData* record : _ordered) record->OnANewDay();
}
