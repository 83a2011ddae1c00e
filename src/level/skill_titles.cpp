/*
 * Keeps the list of armed skills and turns its length into a title. AddSkillAT picks the title,
 * and Show puts up the plaques and colours the band behind them. The event handlers registered in
 * OnCreate take it all down again and empty the list, so that the next skill starts from one.
 */
#include "level/skill_titles.h"

#include <algorithm>

#include "assets/aab_util.h"
#include "board/game_type.h"
#include "core/event_bus.h"
#include "engine/scene/registered.h"
#include "shooting/effect_define.h"

namespace {

const Registered<SkillTitles> Class("SkillTitles");

// The order matters: a skill's place here is also its index into AtPrefabsName and atBgColors.
constexpr SkillType Skills[] = {SkillType::ThreeCircle, SkillType::OneCol, SkillType::OneRow, SkillType::ThreeArea};
constexpr size_t Advanced = 4, Ultimate = 5;  // titles of three together, and of all; items have that one too
constexpr float Edge = 540, Zoom = 0.8f;

}  // namespace

void SkillTitles::OnCreate() {
    EnumEvent::Register(EventDefine::GameRoundEnd, {this, &SkillTitles::CleanBallSkill});
    EnumEvent::Register(EventDefine::GameCleanSkill, {this, &SkillTitles::OnCleanSkill});
}

void SkillTitles::AddSkillAT(SkillType skill) {
    if (std::ranges::find(_useSkillList, skill) != _useSkillList.end()) return;
    _useSkillList.push_back(skill);
    const auto* known = std::ranges::find(Skills, skill);
    // One known skill fills both sides, a second replaces only the right plaque, a third brings
    // Advanced on both. A fourth, or a skill that isn't in Skills, brings Ultimate.
    if (known == std::end(Skills) || _useSkillList.size() > 3) return Show(Ultimate, false);
    if (_useSkillList.size() == 3) return Show(Advanced, false);
    Show(size_t(known - Skills), _useSkillList.size() == 2);
}

void SkillTitles::Show(size_t title, bool onlyRight) {
    const auto replace = [&](Ref<Node>& plaque, float side) {
        if (plaque) plaque->Destroy();
        plaque = AABUtil::InstantiateGamePrefab(AABUtil::GetPrefabKey(EffectDefine::AtPrefabsName[title]), node);
        if (!plaque) return;
        plaque->SetPosition({side * Edge, _atBgSpriteRd->node->Position().y});
        // The right plaque is the left one mirrored: side 1 gives x = 540 and a horizontal scale
        // of -0.8.
        plaque->SetScale({-side * Zoom, Zoom});
    };
    if (!onlyRight) replace(_leftAT, -1);
    replace(_rightAT, 1);
    _atBgSpriteRd->node->SetOn(true);
    // With too short a colour list the band keeps the colour it had.
    if (title < fields.atBgColors.size()) _atBgSpriteRd->fields.color = fields.atBgColors[title];
}

void SkillTitles::CleanBallSkill() {
    for (Ref<Node>* plaque : {&_leftAT, &_rightAT}) {
        if (*plaque) (*plaque)->Destroy();
    }
    _atBgSpriteRd->node->SetOn(false);
    _useSkillList.clear();
}

void SkillTitles::OnCleanSkill() {  // given up, unless a shot carries them
    if (GameTypeMgr::Instance().StateIsPlayGame()) CleanBallSkill();
}
