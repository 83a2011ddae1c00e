#include "devtools/editor/level_editor_mgr.h"

#include <algorithm>

#include "engine/data/records.h"
#include "engine/graphics/geometry.h"
#include "engine/platform/files.h"
#include "engine/platform/settings.h"
#include "foundation/data_manager.h"
#include "foundation/level_conf_mgr.h"
#include "foundation/user_module.h"

namespace {

constexpr const char* StoredKey = "ed:data";

}  // namespace

LevelEditorMgr::LevelEditorMgr() {
    ReadRecord(ParseJson(StoredSettings().Text(StoredKey, "{}")), _editorData);
    _editorData.CurLevel = std::max(_editorData.CurLevel, 1);
}

void LevelEditorMgr::SetCurLevel(int level) {
    _editorData.CurLevel = level;
    StoredSettings().Set(StoredKey, PrintJson(WriteRecord(_editorData)));
    StoredSettings().Flush();
}

std::shared_ptr<LevelConf> LevelEditorMgr::Load(int level) {
    const ABTestData& groups = DataManager::Get<UserModule>().ABTestData;
    return LevelConfMgr::LoadFile(level, groups.TestLevel == ABTestLevel::LevelB_New);
}

int LevelEditorMgr::GetTotalLevel() {
    int level = LevelConfMgr::GetMaxLevel();
    while (FileExists(LevelConfMgr::GetDefaultPath(std::to_string(level + 1)))) level++;
    return level;
}

const LevelEditorMgr::Marks& LevelEditorMgr::GetMarks(int level) {
    if (!_marks.contains(level)) {
        const auto conf = Load(level);
        SetMarks(level, conf ? *conf : LevelConf());
    }
    return _marks[level];
}

void LevelEditorMgr::SetMarks(int level, const LevelConf& conf) {
    _marks[level] = {conf.HardType, int(conf.BaseSkill) != 0};
}

Color DifficultyColor(HardType hard) {
    return hard == HardType::Normal ? Color{1, 1, 1} : hard == HardType::Hard ? Color{0, 0, 1} : Color{1, 0, 0};
}
