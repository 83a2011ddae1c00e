// The level files, "Levels/12.txt", and those of the level editor.
#pragma once
#include <memory>
#include <string>

struct LevelConf;

namespace LevelConfMgr {

int GetMaxLevel();           // the last one
bool IsLevelMax(int level);  // beyond the last one

// None, with a reason, when it is missing or isn't wholly right. What the second set lacks comes from the first.
std::shared_ptr<LevelConf> LoadFile(int level, bool secondSet = false, std::string* error = nullptr);

// The editor's own levels, in the folder of old installs.
std::string GetDefaultPath(const std::string& name);
std::shared_ptr<LevelConf> LoadPersistentFile(int level);
bool SavePresistentFile(int level, const LevelConf& conf);
void Copy50LevelFile();  // blank levels behind the last one; stops at the first that is there

}  // namespace LevelConfMgr
