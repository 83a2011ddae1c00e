#include "events/race/race_conf.h"

#include "engine/base/log.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_rows.h"

std::string RaceConf::GetName() const {
    return "RaceConf";
}

std::string RaceConf::GetFilePath() const {
    const bool old = User().CompatibleData.OldRaceConfig;
    return old ? "Config/RaceConf_1.27.0.json" : "Config/RaceConf.json";
}

std::string RaceConf::GetNum(const std::string& key) const {
    const auto* row = Find(key);
    return row ? row->Num : "";
}

std::string RaceConf::GetString(const std::string& key) const {
    const auto* row = Find(key);
    return row ? row->Str : "";
}

const std::vector<int>& RaceConf::GetArray(const std::string& key) const {
    static const std::vector<int> None;
    if (const auto cached = _arrays.find(key); cached != _arrays.end()) return cached->second;
    const auto* row = Find(key);
    if (!row) return None;
    if (row->Str.empty()) {
        LogError("GlobalConf Key:{} Str No Int Array", key);
        return None;
    }
    return _arrays[key] = VLString::IntList(row->Str);
}
