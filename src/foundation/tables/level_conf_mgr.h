// Loads and saves level files ("Levels/12.txt"), including the level editor's.
#pragma once
#include <memory>
#include <string>

struct LevelConf;

namespace LevelConfMgr {

int GetMaxLevel();           // number of the last level
bool IsLevelMax(int level);  // true past the last level

// Returns null and sets `error` if the file is missing or invalid. The second set falls back to the first. With the
// developer tools on, a level saved by the editor takes precedence over both.
std::shared_ptr<LevelConf> LoadFile(int level, bool secondSet = false, std::string* error = nullptr);
// The same for a level that is to be played: it must also have a known mode.
std::shared_ptr<LevelConf> LoadPlayable(int level, bool secondSet = false, std::string* error = nullptr);
bool Exists(int level);  // its file is not empty; it may still be invalid
// Loads the shipped file from the given set, without fallback.
std::shared_ptr<LevelConf> LoadAABFile(int level, bool secondSet, std::string* error = nullptr);
std::shared_ptr<LevelConf> ReadText(const std::string& text, const std::string& from, std::string* error);

// Levels saved by the editor, below ApplicationHelper::PersistentDataPath().
std::string GetDefaultPath(const std::string& name);
std::shared_ptr<LevelConf> LoadPersistentFile(int level, std::string* error = nullptr);
bool SavePresistentFile(int level, const LevelConf& conf);
int GetTotalLevel();     // the last level that exists, including those created in the editor
void Copy50LevelFile();  // writes up to 50 blank levels after that; stops at an existing file

// The source files in content/levels. They work only if the program runs inside the project folder.
std::shared_ptr<LevelConf> LoadResourceFile(int level);
bool SaveResourceFile(int level, const LevelConf& conf);

}  // namespace LevelConfMgr
