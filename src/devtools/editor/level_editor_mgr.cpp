/*
 * Remembers the selected level in the stored settings and loads levels for the player's A/B group.
 * Difficulty and skills are cached by level number: the getters fill both maps through ReadLevel
 * on a first request, and the editor overwrites the entries when it saves.
 */
#include "devtools/editor/level_editor_mgr.h"

#include <algorithm>

#include "engine/base/geometry.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/level_conf_mgr.h"

namespace {

bool IsInGroupB() {
    return User().ABTestData.TestLevel == ABTestLevel::LevelB_New;
}

}  // namespace

void EditorData::SetCurLevel(int level) {
    CurLevel = level;
    Save();
}

LevelEditorMgr::LevelEditorMgr() {
    _editorData.Load();
    // A stored number of 0 or below becomes 1, the first level.
    _editorData.CurLevel = std::max(_editorData.CurLevel, 1);
}

std::shared_ptr<LevelConf> LevelEditorMgr::Load(int level, std::string* error) {
    return LevelConfMgr::LoadFile(level, IsInGroupB(), error);
}

std::shared_ptr<LevelConf> LevelEditorMgr::LoadPackaged(int level) {
    // Group B falls back to the first version for levels without a second one.
    const auto second = IsInGroupB() ? LevelConfMgr::LoadAABFile(level, true) : nullptr;
    return second ? second : LevelConfMgr::LoadAABFile(level, false);
}

HardType LevelEditorMgr::GetCurLevelHard(int level) {
    if (!IsContainHardDic(level)) ReadLevel(level);
    return _hardDic[level];
}

bool LevelEditorMgr::GetHaveSkill(int level) {
    if (!IsContainSkillDic(level)) ReadLevel(level);
    return _skillDic[level];
}

void LevelEditorMgr::ReadLevel(int level) {
    const auto conf = Load(level);
    // One load fills both maps. A level that can't be loaded counts as normal and as having
    // skills, so the list doesn't grey it out.
    SetCurlevelHard(level, conf ? conf->HardType : HardType::Normal);
    SetCurlevelSkill(level, !conf || int(conf->BaseSkill) != 0);
}

Color DifficultyColor(HardType hard) {
    return hard == HardType::Normal ? Color{1, 1, 1} : hard == HardType::Hard ? Color{0, 0, 1} : Color{1, 0, 0};
}
