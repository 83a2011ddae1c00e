#include "foundation/tables/level_conf_mgr.h"

#include <fmt/core.h>

#include "core/log_help.h"
#include "engine/data/records.h"
#include "engine/io/files.h"
#include "foundation/application_helper.h"
#include "foundation/cache.h"
#include "foundation/tables/game_modes.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "foundation/tables/level_conf.h"

namespace {

std::string ResourcePath(int level) {
    const std::string& content = ProgramFolders().content;
    return content.empty() ? "" : content + "/levels/Levels/" + std::to_string(level) + ".txt";
}

bool HasPersistentText(int level) {
    return Cache.IsWithTools && !ReadFile(LevelConfMgr::GetDefaultPath(std::to_string(level))).value_or("").empty();
}

}  // namespace

std::shared_ptr<LevelConf> LevelConfMgr::ReadText(const std::string& text, const std::string& from,
                                                  std::string* error) {
    std::string wrong;
    if (text.empty()) {
        wrong = "it is missing";
    } else if (const Value value = ParseJson(text, &wrong); value.IsMap()) {
        auto level = std::make_shared<LevelConf>();
        const std::string field = ReadRecord(value, *level);
        if (size_t(level->HardType) > size_t(HardType::SuperHard)) {
            LogWarning("{}: there is no difficulty {}", from, int(level->HardType));
            level->HardType = HardType::Normal;
        }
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
    if (HasPersistentText(level)) return LoadPersistentFile(level, error);
    if (secondSet) {
        if (auto conf = LoadAABFile(level, true)) return conf;
    }
    return LoadAABFile(level, false, error);
}

std::shared_ptr<LevelConf> LevelConfMgr::LoadPlayable(int level, bool secondSet, std::string* error) {
    auto conf = LoadFile(level, secondSet, error);
    if (!conf || IsKnown(conf->gameMold)) return conf;
    if (error) *error = fmt::format("there is no mode {}", int(conf->gameMold));
    return nullptr;
}

bool LevelConfMgr::Exists(int level) {
    return HasPersistentText(level) || !ReadAsset("Levels/" + std::to_string(level) + ".txt").value_or("").empty();
}

int LevelConfMgr::GetTotalLevel() {
    int level = GetMaxLevel();
    while (Exists(level + 1)) level++;
    return level;
}

std::shared_ptr<LevelConf> LevelConfMgr::LoadAABFile(int level, bool secondSet, std::string* error) {
    const std::string key = (secondSet ? "Levels_B/" : "Levels/") + std::to_string(level) + ".txt";
    if (!secondSet) LogHelp::LogDebug(LogLabel::System, "LoadAABFile WaitForCompletion!!!!");
    const std::optional<std::string> text = ReadAsset(key);
    if (!text && !secondSet) LogWarning("LoadAABFile fail level = {}", level);
    return ReadText(text.value_or(""), key, error);
}

std::string LevelConfMgr::GetDefaultPath(const std::string& name) {
    return ApplicationHelper::PersistentDataPath() + "/Level/" + name + ".txt";
}

std::shared_ptr<LevelConf> LevelConfMgr::LoadPersistentFile(int level, std::string* error) {
    const std::string path = GetDefaultPath(std::to_string(level));
    return ReadText(ReadFile(path).value_or(""), path, error);
}

bool LevelConfMgr::SavePresistentFile(int level, const LevelConf& conf) {
    return WriteFile(GetDefaultPath(std::to_string(level)), PrintJson(WriteRecord(conf)));
}

void LevelConfMgr::Copy50LevelFile() {
    Value::Map fields = WriteRecord(LevelConf()).Members();
    std::erase_if(fields,
                  [](const auto& field) { return field.key == "GiftBallPools" || field.key == "ButtonLinkConf"; });
    const std::string blank = PrintJson(fields);
    if (!WriteFile(GetDefaultPath("default"), blank)) return;
    const int last = GetTotalLevel();
    for (int level = last + 1; level <= last + 50; level++) {
        const std::string path = GetDefaultPath(std::to_string(level));
        if (FileExists(path) || !WriteFile(path, blank)) return;
    }
}

std::shared_ptr<LevelConf> LevelConfMgr::LoadResourceFile(int level) {
    const std::string path = ResourcePath(level);
    return ReadText(ReadFile(path).value_or(""), path, nullptr);
}

bool LevelConfMgr::SaveResourceFile(int level, const LevelConf& conf) {
    const std::string path = ResourcePath(level);
    return !path.empty() && WriteFile(path, PrintJson(WriteRecord(conf)));
}
