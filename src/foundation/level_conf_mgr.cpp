#include "foundation/level_conf_mgr.h"

#include "engine/base/log.h"
#include "engine/data/records.h"
#include "engine/platform/files.h"
#include "foundation/application_helper.h"
#include "foundation/cache.h"
#include "foundation/global_conf.h"
#include "foundation/global_config.h"
#include "foundation/level_conf.h"

std::shared_ptr<LevelConf> LevelConfMgr::ReadText(const std::string& text, const std::string& from,
                                                  std::string* error) {
    std::string wrong;
    if (text.empty()) {
        wrong = "it is missing";
    } else if (const Value value = ParseJson(text, &wrong); value.IsMap()) {
        auto level = std::make_shared<LevelConf>();
        const std::string field = ReadRecord(value, *level);
        if (field.empty()) return level;
        wrong = "the field " + field + " has another type";
    } else if (wrong.empty()) {
        wrong = "it is no level";
    }
    if (error) *error = from + ": " + wrong;
    return nullptr;
}

int LevelConfMgr::GetMaxLevel() {
    return GlobalConf::GetInt(GlobalConfig::LevelMaxValue);
}

bool LevelConfMgr::IsLevelMax(int level) {
    return level > GetMaxLevel();
}

std::shared_ptr<LevelConf> LevelConfMgr::LoadFile(int level, bool secondSet, std::string* error) {
    if (Cache.IsWithTools) {
        if (auto conf = LoadPersistentFile(level)) return conf;
    }
    if (secondSet) {
        if (auto conf = LoadAABFile(level, true)) return conf;
    }
    return LoadAABFile(level, false, error);
}

std::shared_ptr<LevelConf> LevelConfMgr::LoadAABFile(int level, bool secondSet, std::string* error) {
    const std::string key = (secondSet ? "Levels_B/" : "Levels/") + std::to_string(level) + ".txt";
    return ReadText(ReadAsset(key).value_or(""), key, error);
}

std::string LevelConfMgr::GetDefaultPath(const std::string& name) {
    return ApplicationHelper::PersistentDataPath() + "/Level/" + name + ".txt";
}

std::shared_ptr<LevelConf> LevelConfMgr::LoadPersistentFile(int level) {
    const std::string path = GetDefaultPath(std::to_string(level));
    return ReadText(ReadFile(path).value_or(""), path, nullptr);
}

bool LevelConfMgr::SavePresistentFile(int level, const LevelConf& conf) {
    return WriteFile(GetDefaultPath(std::to_string(level)), PrintJson(WriteRecord(conf)));
}

void LevelConfMgr::Copy50LevelFile() {
    for (int level = GetMaxLevel() + 1; level <= GetMaxLevel() + 50; level++) {
        if (!FileExists(GetDefaultPath(std::to_string(level)))) SavePresistentFile(level, LevelConf());
    }
}
