// Which level the editor opens, also after the next start, and what the list of levels tells of each.
#pragma once
#include <map>
#include <memory>

#include "core/singleton.h"
#include "foundation/level_conf.h"

struct EditorData {
    int CurLevel = 1;
};

class LevelEditorMgr : public Singleton<LevelEditorMgr> {
public:
    struct Marks {
        HardType hard{};
        bool haveSkill = true;
    };

    LevelEditorMgr();
    int GetCurLevel() const { return _editorData.CurLevel; }
    void SetCurLevel(int level);

    // As the player's test group gets it, with what was edited. None when there is no such level yet.
    static std::shared_ptr<LevelConf> Load(int level);
    static int GetTotalLevel();        // with the new ones that were made here
    const Marks& GetMarks(int level);  // reads the level once a run
    void SetMarks(int level, const LevelConf& conf);

private:
    EditorData _editorData;
    std::map<int, Marks> _marks;
};

// White, blue, red.
struct Color DifficultyColor(HardType hard);
