/*
 * Runs a level's tutorial steps one after another. Loading collects the steps in order; the board
 * then reports shots, skills and swaps, and a report that fits the current step's aim moves
 * _curIndex on and dispatches GuideChange. Queries go through GetCurGuideInfo, so once it returns
 * null, nothing is locked and shots pass freely.
 */
#include "tutorial/guide_game_data.h"

#include <algorithm>

#include "board/game_base.h"
#include "board/game_type.h"
#include "core/event_bus.h"
#include "foundation/cache.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/level_conf.h"
#include "level/run/game_data_mgr.h"

void GuideGameData::LoadGuideGameData() {
    _guideLev = ConfigMgr::Instance().LevelConf()->Id;
    for (const int id : GuideDefine::GuideLevels(_guideLev)) {
        if (const GuideItemDefine* step = GuideDefine::GuideItems(id)) _gameInfos.push_back(step);
    }
}

GuideGameData* GuideGameData::Current() {
    return dynamic_cast<GuideGameData*>(&Host());
}

const GuideItemDefine* GuideGameData::GetCurGuideInfo() const {
    const bool isGuided = GuideDefine::IsGuideOpen && !Cache.IsPlayTest && _curIndex < _gameInfos.size();
    return isGuided ? _gameInfos[_curIndex] : nullptr;
}

bool GuideGameData::Awaits(GuideAimType aim) const {
    const GuideItemDefine* step = GetCurGuideInfo();
    return step && step->GuideAim == aim;
}

void GuideGameData::Complete(GuideAimType aim) {
    if (Awaits(aim)) DoNextGuide();
}

void GuideGameData::DoNextGuide() {
    // Advances before the dispatch, so that listeners already see the next step.
    _curIndex++;
    EnumEvent::Dispatch(EventDefine::GuideChange);
}

bool GuideGameData::IsUseFuction(GuideSwitch function) {
    const GuideItemDefine* step = GetCurGuideInfo();
    return !step || function == GuideSwitch::None || (int(step->Usable) & int(function)) != 0;
}

// --- Shots

bool GuideGameData::IsComBallArriveGuide(int cell) {
    // A RoundEnd step announces the launch but accepts the shot whatever its cell;
    // CompleteRoundEndGuide finishes it later. False is returned just for a BallArrive step whose
    // cell isn't a target.
    if (Awaits(GuideAimType::RoundEnd)) EnumEvent::Dispatch(EventDefine::GuideLaunch);
    if (!Awaits(GuideAimType::BallArrive)) return true;
    const bool isTarget = std::ranges::count(GetCurGuideInfo()->TargetIndexs, cell) ||
                          GameTypeMgr::Instance().GameModel().IsGuideIndex(cell);
    if (isTarget) DoNextGuide();
    return isTarget;
}

// A level may be won with steps left over; they are dropped.
void GuideGameData::GameOver() {
    RunHost::GameOver();
    if (_curIndex >= _gameInfos.size()) return;
    _curIndex = _gameInfos.size();
    EnumEvent::Dispatch(EventDefine::GuideChange);
}

// --- Skills

void GuideGameData::IsComAddSkillGuide(SkillType skills) {
    // Arming ThreeCircle alone for a step that wants ThreeCircle | OneCol keeps the step and
    // dispatches GuideSkillChg instead.
    if (!Awaits(GuideAimType::AddSkill)) return;
    if (skills == GetCurGuideInfo()->GuideSkill) return DoNextGuide();
    EnumEvent::Dispatch(EventDefine::GuideSkillChg);
}

void GuideGameData::IsItemSkillGuide(SkillType skill) {
    if (Awaits(GuideAimType::ItemSkillEnd) && skill == GetCurGuideInfo()->GuideSkill) DoNextGuide();
}

bool GuideGameData::ItemSkillIsFree(SkillType skill) {
    // LevelFreeSkill gives None for levels without a free skill, which would match here and count
    // as free.
    if (skill == SkillType::None) return false;
    const GuideItemDefine* step = GetCurGuideInfo();
    return (step && step->GuideSkill == skill) || GuideDefine::LevelFreeSkill(User().Level) == skill;
}

bool GuideGameData::PayItem(SkillType skill, PropID item) {
    // A free skill doesn't reach RunHost::PayItem.
    return ItemSkillIsFree(skill) || RunHost::PayItem(skill, item);
}
