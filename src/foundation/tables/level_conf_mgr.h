// The level files, "Levels/12.txt", and those of the level editor.
#pragma once
#include <memory>
#include <string>

struct LevelConf;

namespace LevelConfMgr {

int GetMaxLevel();           // the last one
bool IsLevelMax(int level);  // beyond the last one

// None, with a reason, when it is missing or isn't wholly right. What the second set lacks comes from the first. Among
// the developer tools the editor's own level comes before both.
std::shared_ptr<LevelConf> LoadFile(int level, bool secondSet = false, std::string* error = nullptr);
bool Exists(int level);  // it has a text, which may be broken
// As it came with the program, from this set alone.
std::shared_ptr<LevelConf> LoadAABFile(int level, bool secondSet, std::string* error = nullptr);
std::shared_ptr<LevelConf> ReadText(const std::string& text, const std::string& from, std::string* error);

// The editor's own levels, in the folder of old installs.
std::string GetDefaultPath(const std::string& name);
std::shared_ptr<LevelConf> LoadPersistentFile(int level, std::string* error = nullptr);
bool SavePresistentFile(int level, const LevelConf& conf);
void Copy50LevelFile();  // blank levels behind the last one, up to the first that exists

// The game's own levels in the project's content folder, for a program that runs inside the project.
std::shared_ptr<LevelConf> LoadResourceFile(int level);
bool SaveResourceFile(int level, const LevelConf& conf);

}  // namespace LevelConfMgr
