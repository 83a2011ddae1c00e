// Level editor state: the selected level, kept across sessions, and a cache of each level's difficulty and skills for
// the level list.
#pragma once
#include <map>
#include <memory>

#include "core/singleton.h"
#include "engine/data/records.h"
#include "engine/platform/settings.h"
#include "foundation/tables/level_conf.h"

// A record saved as JSON in the stored settings.
template <class Fields>
class JsonPlayerData : public Fields {
public:
    virtual ~JsonPlayerData() = default;
    virtual const char* GetKey() const = 0;
    void Load() { ReadRecord(ParseJson(StoredSettings().Text(GetKey(), "{}")), static_cast<Fields&>(*this)); }
    void Save() const {
        StoredSettings().Set(GetKey(), PrintJson(WriteRecord(static_cast<const Fields&>(*this))));
        StoredSettings().Flush();
    }
};

struct EditorFields {
    int CurLevel = 1;
};
class EditorData final : public JsonPlayerData<EditorFields> {
public:
    const char* GetKey() const override { return "ed:data"; }
    void SetCurLevel(int level);
};

class LevelEditorMgr : public Singleton<LevelEditorMgr> {
public:
    LevelEditorMgr();
    int GetCurLevel() const { return _editorData.CurLevel; }
    void SetCurLevel(int level) { _editorData.SetCurLevel(level); }

    // Load the level of the player's A/B group, with local edits or as packaged. Null if it is missing or broken.
    static std::shared_ptr<LevelConf> Load(int level, std::string* error = nullptr);
    static std::shared_ptr<LevelConf> LoadPackaged(int level);

    bool IsContainHardDic(int level) const { return _hardDic.contains(level); }
    bool IsContainSkillDic(int level) const { return _skillDic.contains(level); }
    // The getters load the level on first use and cache the result.
    HardType GetCurLevelHard(int level);
    bool GetHaveSkill(int level);
    void SetCurlevelHard(int level, HardType type) { _hardDic[level] = type; }
    void SetCurlevelSkill(int level, bool haveSkill) { _skillDic[level] = haveSkill; }

private:
    void ReadLevel(int level);

    EditorData _editorData;
    std::map<int, HardType> _hardDic;
    std::map<int, bool> _skillDic;
};

// White for normal, blue for hard, red for super hard.
struct Color DifficultyColor(HardType hard);
