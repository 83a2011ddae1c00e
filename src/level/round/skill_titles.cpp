#include "level/round/skill_titles.h"

#include <algorithm>

#include "assets/aab_util.h"
#include "core/event_bus.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "shooting/effect_define.h"

namespace {

const Registered<SkillTitles> SkillTitlesClass("SkillTitles");

constexpr size_t Advanced = 4, Ultimate = 5;  // the titles of three colours, and of four
constexpr float Zoom = 0.8f;

size_t GetIndexBySkillType(SkillType skill) {
    using namespace ColorSkills;
    constexpr SkillType skills[] = {Red, Green, Orange, Blue};
    return size_t(std::ranges::find(skills, skill) - skills) % std::size(skills);
}

}  // namespace

void SkillTitles::OnCreate() {
    EnumEvent::Register(EventDefine::GameRoundEnd, {this, &SkillTitles::CleanBallSkill});
}

int SkillTitles::AddSkillAT(SkillType skill) {
    if (std::ranges::find(_useSkillList, skill) != _useSkillList.end()) return 0;
    _useSkillList.push_back(skill);
    const int count = UsedSkillNum();
    CreateSkillAT(count < 3 ? GetIndexBySkillType(skill) : count == 3 ? Advanced : Ultimate, count == 2);
    ShowATBg(skill);
    return count;
}

void SkillTitles::ShowUltimateAT() {
    CreateSkillAT(Ultimate, false);
    ShowATBg(SkillType::None);
}

void SkillTitles::CreateSkillAT(size_t title, bool isRight) {
    DestoryAT(isRight);
    const auto create = [&](const char* name, float side) {
        const Ref<Node> plaque =
            AABUtil::InstantiateGamePrefab(AABUtil::GetPrefabKey(EffectDefine::AtPrefabsName[title]), node);
        if (!plaque) return;
        plaque->SetName(name);
        plaque->SetPosition({side * World::ScreenSize().width / 2, _atBgSpriteRd->node->Position().y});
        plaque->SetScale({-side * Zoom, Zoom});
    };
    if (!isRight) create("LeftAT", -1);
    create("RightAT", 1);
}

void SkillTitles::DestoryAT(bool isRight) {
    if (const Ref<Node> right = node->Find("RightAT")) right->Destroy();
    if (const Ref<Node> left = node->Find("LeftAT"); left && !isRight) left->Destroy();
}

size_t SkillTitles::GetATColorIndex(SkillType skill) const {
    return _useSkillList.size() > 2 ? _useSkillList.size() + 1 : GetIndexBySkillType(skill);
}

void SkillTitles::ShowATBg(SkillType skill) {
    const size_t color = GetATColorIndex(skill);
    const Ref<Node> band = _atBgSpriteRd->node;
    band->SetSize({std::max(band->GetSize().width, World::ScreenSize().width), band->GetSize().height});
    band->SetOn(true);
    if (color < fields.atBgColors.size()) _atBgSpriteRd->fields.color = fields.atBgColors[color];
}

void SkillTitles::CleanBallSkill() {
    DestoryAT(false);
    _atBgSpriteRd->node->SetOn(false);
    _useSkillList.clear();
}
