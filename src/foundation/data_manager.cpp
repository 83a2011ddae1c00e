#include "foundation/data_manager.h"

#include <algorithm>
#include <array>

#include "core/event_bus.h"
#include "core/log_help.h"
#include "core/platform_facts.h"
#include "engine/platform/file_writer.h"
#include "engine/platform/files.h"
#include "foundation/app_info.h"
#include "foundation/cache.h"
#include "foundation/fire_base_helper.h"
#include "foundation/setting_data.h"
#include "foundation/user_module.h"

namespace {

// The order in which the records are loaded and saved. The last three are the program's own.
constexpr std::array Order = {"setting",
                              "user",
                              "area",
                              "prop",
                              "ads",
                              "signact",
                              "giftroom",
                              "collectact",
                              "piggyBankinfo",
                              "cakePackinfo",
                              "magicHatinfo",
                              "magicHatRewardinfo",
                              "raceinfo",
                              "goldPassinfo",
                              "christmasGiftinfo",
                              "newyearGiftinfo",
                              "valentineGiftinfo",
                              "purchase",
                              "store",
                              "appinfo"};
constexpr size_t PlayerRecords = Order.size() - 3;

size_t PlaceInOrder(const JsonEncryptData* record) {
    return size_t(std::ranges::find(Order, record->GetKey()) - Order.begin());
}

}  // namespace

std::vector<DataManager::Maker>& DataManager::Makers() {
    static std::vector<Maker> makers;
    return makers;
}

DataManager::DataManager() {
    for (const Maker make : Makers()) {
        _records.push_back(make());
        _ordered.push_back(_records.back().get());
    }
    std::ranges::stable_sort(_ordered, {}, PlaceInOrder);
}

JsonEncryptData* DataManager::Find(std::string_view key) const {
    const auto found = std::ranges::find(_ordered, key, &JsonEncryptData::GetKey);
    return found == _ordered.end() ? nullptr : *found;
}

void DataManager::Init() {
    SaveWriter().Finish();  // an earlier run in this process may still be writing
    SaveWriter().Recover(ProgramFolders().documents);
    if (Cache.IsFirstOpen) {
        InitFirstOpen();
    } else {
        for (JsonEncryptData* record : _ordered) {
            try {  // what is wrong with one must not leave the others at their defaults
                record->Load();
            } catch (const std::exception& error) {
                LogError("the record {} could not be loaded: {}", record->GetKey(), error.what());
            }
        }
        EnumEvent::Register(EventDefine::ANewDay, {this, &DataManager::OnANewDay});
    }
    auto& user = Get<UserModule>();
    if (user.InitZone()) user.Save();
}

void DataManager::InitFirstOpen() {
    for (JsonEncryptData* record : _ordered) record->InitDefaultData();
    // Both must be there before the player's record: without them whoever quits now comes back as a player from before
    // they existed. In memory the version stays unknown until its first check, which tells everybody.
    Get<SettingData>().SetAdsAppCode();
    AppInfo info;
    info.CurrentAppVersionStr = Platform().version;
    info.Save();
}

void DataManager::Save() {
    for (const JsonEncryptData* record : _ordered) {
        if (PlaceInOrder(record) < PlayerRecords) record->Save();
    }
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
