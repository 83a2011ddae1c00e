#include "tutorial/guide_game_data.h"

#include <algorithm>

#include "board/game_base.h"
#include "board/game_type.h"
#include "core/event_bus.h"
#include "foundation/cache.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "foundation/level_conf.h"
#include "foundation/user_module.h"
#include "level/game_data_mgr.h"

GuideGameData::GuideGameData() : _gameInfos(GuideDefine::GuideLevels(ConfigMgr::Instance().LevelConf()->Id)) {}

GuideGameData* GuideGameData::Current() {
    return dynamic_cast<GuideGameData*>(Hosts().level.get());
}

const GuideItemDefine* GuideGameData::GetCurGuideInfo() const {
    return GuideDefine::IsGuideOpen && !Cache.IsPlayTest && !_gameInfos.empty() ? &_gameInfos.front() : nullptr;
}

bool GuideGameData::Awaits(GuideAimType aim) const {
    const GuideItemDefine* step = GetCurGuideInfo();
    return step && step->GuideAim == aim;
}

void GuideGameData::Complete(GuideAimType aim) {
    if (Awaits(aim)) DoNextGuide();
}

void GuideGameData::DoNextGuide() {
    _gameInfos = _gameInfos.subspan(1);
    EnumEvent::Dispatch(EventDefine::GuideChange);
}

bool GuideGameData::IsUseFuction(GuideSwitch function) {
    const GuideItemDefine* step = GetCurGuideInfo();
    return !step || function == GuideSwitch::None || int(GuideDefine::Usable(*step)) & int(function);
}

// --- Shots

bool GuideGameData::IsComBallArriveGuide(int cell) {
    if (Awaits(GuideAimType::RoundEnd)) EnumEvent::Dispatch(EventDefine::GuideLaunch);
    if (!Awaits(GuideAimType::BallArrive)) return true;
    const bool isTarget = std::ranges::count(GetCurGuideInfo()->TargetIndexs, cell) ||
                          GameTypeMgr::Instance().GameModel().IsGuideIndex(cell);
    if (isTarget) DoNextGuide();
    return isTarget;
}

// What was won with steps left over has nothing more to explain.
void GuideGameData::GameOver() {
    RunHost::GameOver();
    if (_gameInfos.empty()) return;
    _gameInfos = {};
    EnumEvent::Dispatch(EventDefine::GuideChange);
}

// --- Skills

void GuideGameData::IsComAddSkillGuide(SkillType skills) {
    if (!Awaits(GuideAimType::AddSkill)) return;
    skills == GetCurGuideInfo()->GuideSkill ? DoNextGuide() : void(EnumEvent::Dispatch(EventDefine::GuideSkillChg));
}

void GuideGameData::IsItemSkillGuide(SkillType skill) {
    if (Awaits(GuideAimType::ItemSkillEnd) && skill == GetCurGuideInfo()->GuideSkill) DoNextGuide();
}

bool GuideGameData::ItemSkillIsFree(SkillType skill) {
    if (skill == SkillType::None) return false;
    const GuideItemDefine* step = GetCurGuideInfo();
    return (step && step->GuideSkill == skill) ||
           GuideDefine::LevelFreeSkill(DataManager::Get<UserModule>().Level) == skill;
}

bool GuideGameData::PayItem(SkillType skill, PropID item) {
    return ItemSkillIsFree(skill) || RunHost::PayItem(skill, item);
}
