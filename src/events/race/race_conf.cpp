#include "events/race/race_conf.h"

#include "foundation/config_rows.h"
#include "foundation/data_manager.h"
#include "foundation/user_module.h"

std::string RaceConf::GetName() const {
    return "RaceConf";
}

std::string RaceConf::GetFilePath() const {
    const bool old = DataManager::Get<UserModule>().CompatibleData.OldRaceConfig;
    return old ? "Config/RaceConf_1.27.0.json" : "Config/RaceConf.json";
}

std::string RaceConf::GetNum(const std::string& key) const {
    const auto* row = Find(key);
    return row ? row->Num : "";
}

std::vector<int> RaceConf::GetArray(const std::string& key) const {
    const auto* row = Find(key);
    return row ? VLString::IntList(row->Str) : std::vector<int>();
}
