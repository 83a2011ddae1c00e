#include "foundation/tables/global_conf.h"

#include "core/time_util.h"
#include "foundation/prop_id.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/config_rows.h"
#include "foundation/tables/global_config.h"

namespace {

const GlobalConfBase* SettingRow(const std::string& key) {
    return ConfigMgr::Get<GlobalConf>().Find(key);
}

}  // namespace

std::string GlobalConf::GetName() const {
    return "GlobalConf";
}

std::string GlobalConf::Parse(const Value& table) {
    std::string error = ConfigTable::Parse(table);
    _lists.clear();
    for (const auto& [key, row] : Rows()) {
        if (row.Str) _lists[key] = VLString::IntList(*row.Str);
    }
    return error;
}

int GlobalConf::GetInt(const std::string& key) {
    const auto* row = SettingRow(key);
    return row ? row->Num : 0;
}

std::string GlobalConf::GetString(const std::string& key) {
    const auto* row = SettingRow(key);
    return row ? row->Str.value_or("") : "";
}

std::span<const int> GlobalConf::GetArray(const std::string& key) {
    const auto& lists = ConfigMgr::Get<GlobalConf>()._lists;
    const auto found = lists.find(key);
    if (found != lists.end()) return found->second;
    if (SettingRow(key)) LogError("GlobalConf Key:{} Str No Int Array", key);
    return {};
}

int GlobalConf::GetAt(const std::string& key, int index, int otherwise) {
    const std::span<const int> list = GetArray(key);
    return list.empty() ? otherwise : list[std::min(size_t(index), list.size() - 1)];
}

int64_t GlobalConf::GetTreasureEnd() {
    const int64_t end = VLString::Int64Value(GetString(GlobalConfig::TreasureEndTime));
    const int64_t length = GetInt(GlobalConfig::TreasureEndTime) * UtcTimeUtil::DaySecond;
    if (end == 0 || length <= 0) return end;
    const int64_t now = UtcTimeUtil::Now(), left = (end - now) % length;
    return now + (left > 0 ? left : left + length);
}

int GlobalConf::GetPropUnlockLv(PropID item) {
    static const std::unordered_map<PropID, int> LockLevel = {
        {PropID::ThreeBallBooster, 12}, {PropID::FiveMovesBooster, 12}, {PropID::EnergyBooster, 12},
        {PropID::RocketGun, 13},        {PropID::RainbowBall, 14},      {PropID::Whirlwind, 19}};
    const auto found = LockLevel.find(item);
    return found == LockLevel.end() ? 0 : found->second;
}
