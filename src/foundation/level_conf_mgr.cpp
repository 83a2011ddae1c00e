#include "foundation/level_conf_mgr.h"

#include "engine/base/log.h"
#include "engine/data/records.h"
#include "engine/platform/files.h"
#include "foundation/application_helper.h"
#include "foundation/global_conf.h"
#include "foundation/global_config.h"
#include "foundation/level_conf.h"

namespace {

std::shared_ptr<LevelConf> Parse(const std::optional<std::string>& text, const std::string& path, std::string* error) {
    std::string wrong;
    if (!text || text->empty()) {
        wrong = "it is missing";
    } else if (const Value value = ParseJson(*text, &wrong); value.IsMap()) {
        auto level = std::make_shared<LevelConf>();
        const std::string field = ReadRecord(value, *level);
        if (field.empty()) return level;
        wrong = "the field " + field + " has another type";
    } else if (wrong.empty()) {
        wrong = "it is no level";
    }
    if (error) *error = path + ": " + wrong;
    return nullptr;
}

std::shared_ptr<LevelConf> ReadLevel(const char* folder, int level, std::string* error) {
    const std::string key = folder + std::to_string(level) + ".txt";
    return Parse(ReadAsset(key), key, error);
}

}  // namespace

int LevelConfMgr::GetMaxLevel() {
    return GlobalConf::GetInt(GlobalConfig::LevelMaxValue);
}

bool LevelConfMgr::IsLevelMax(int level) {
    return level > GetMaxLevel();
}

std::shared_ptr<LevelConf> LevelConfMgr::LoadFile(int level, bool secondSet, std::string* error) {
    if (secondSet) {
        if (auto conf = ReadLevel("Levels_B/", level, nullptr)) return conf;
    }
    return ReadLevel("Levels/", level, error);
}

std::string LevelConfMgr::GetDefaultPath(const std::string& name) {
    return ApplicationHelper::PersistentDataPath() + "/Level/" + name + ".txt";
}

std::shared_ptr<LevelConf> LevelConfMgr::LoadPersistentFile(int level) {
    const std::string path = GetDefaultPath(std::to_string(level));
    return Parse(ReadFile(path), path, nullptr);
}

bool LevelConfMgr::SavePresistentFile(int level, const LevelConf& conf) {
    return WriteFile(GetDefaultPath(std::to_string(level)), PrintJson(WriteRecord(conf)));
}

void LevelConfMgr::Copy50LevelFile() {
    for (int level = GetMaxLevel() + 1; level <= GetMaxLevel() + 50; level++) {
        if (FileExists(GetDefaultPath(std::to_string(level))) || !SavePresistentFile(level, LevelConf())) return;
    }
}
