#include "level/round/skill_effects.h"

#include <algorithm>
#include <array>

#include "assets/aab_util.h"
#include "assets/particle_pools.h"
#include "assets/sound_base.h"
#include "board/grid/convert_coord.h"
#include "board/views/level_stage.h"

namespace {

using namespace ColorSkills;

struct Piece {
    const char* key = nullptr;
    int x = 0, y = 0;  // cell radii from the middle
};
struct Strike {
    SkillType skill;
    const char* sound;
    std::array<Piece, 3> pieces;
};
constexpr const char *Bomb = "FX_Skill_Bomb", *Mill = "FX_Skill_WindMill", *Can = "FX_Skill_Can",
                     *Cracker = "FX_Skill_Firecracker", *Pineapple = "FX_Skill_Pineapple";

constexpr Strike Strikes[] = {
    {Red, "game_skill_red", {{{Bomb}}}},
    {Green, "game_skill_green", {{{Mill}}}},
    {Red | Green, "game_skill_red_green", {{{Mill, -2}, {Mill}, {Mill, 2}}}},
    {Orange, "game_skill_orange", {{{Can}}}},
    {Red | Orange, "game_skill_red_orange", {{{Can, 0, -2}, {Can}, {Can, 0, 2}}}},
    {Green | Orange, "game_skill_green_orange", {{{Can}, {Mill, -1}, {Mill, 1}}}},
    {Red | Green | Orange, "game_skill3", {{{Cracker}}}},
    {Green | Blue, "game_skill_green", {{{Mill, -1}, {Mill, 1}}}},
    {Red | Green | Blue, "game_skill3", {{{Cracker}}}},
    {Orange | Blue, "game_skill_orange", {{{Can, 0, 2}, {Can}}}},
    {Red | Orange | Blue, "game_skill3", {{{Cracker}}}},
    {Green | Orange | Blue, "game_skill3", {{{Cracker}}}},
    {AllColors, "game_skill4", {{{Pineapple}}}},
    {SkillType::TwoCircle, "game_skill_blue01", {{{"FX_Skill_Top"}}}},
    {SkillType::LineLaser, "game_props_rocket", {}},
    {SkillType::RemoveColor, "game_props_rainbow", {}},
    {SkillType::OneArea, "game_skill_blue03", {}},
    {SkillType::ShortRow, "game_skill_orange01", {{{"FX_Skill_TinyCan"}}}},
    {SkillType::ShortCol, "game_skill_green01", {{{"FX_Skill_TinyWindMill"}}}},
    {SkillType::FourSkill, "game_skill4", {{{Pineapple}}}},
    {SkillType::BlackHole, "", {{{"BallsHit/FX_Base_BlackHoleHit.prefab"}}}},
    {SkillType::FistBox, "game_ball_fistball", {}},
    {SkillType::Boom2r, "game_skill_boom2r", {}},
};
// Fairy skills, which merged wipe records can contain in combination with others.
constexpr SkillType ThreeAreaCombos[] = {SkillType::OneArea, SkillType::TwoCircle, SkillType::ShortRow,
                                         SkillType::ShortCol};

const Strike* FindStrike(SkillType skill) {
    for (const Strike& strike : Strikes) {
        if (strike.skill == skill) return &strike;
    }
    return nullptr;
}

void PlaySkillSound(const Strike& strike) {
    const bool isFairy = std::ranges::find(ThreeAreaCombos, strike.skill) != std::end(ThreeAreaCombos);
    SoundBase::Play(strike.sound, !isFairy);  // two fairies that land together are both heard
}

std::string KeyOf(const Piece& piece) {  // low-end devices use lighter variants of these two
    return piece.key == Can || piece.key == Cracker ? AABUtil::GetPrefabKey(piece.key) : piece.key;
}

void PlayStrike(const Strike& strike, Point at) {
    PlaySkillSound(strike);
    for (const Piece& piece : strike.pieces) {
        if (piece.key)
            SkillEffects::Show(KeyOf(piece), at + Point{float(piece.x), float(piece.y)} * ConvertCoord::Radius);
    }
}

// Splits a merged skill into a fairy skill and the rest. A part without an effect is silent too.
void PlayAreaCombo(SkillType skill, Point at) {
    const auto first =
        std::ranges::find_if(ThreeAreaCombos, [&](SkillType part) { return IsContainSkill(skill, part); });
    if (first == std::end(ThreeAreaCombos)) return;
    for (const SkillType part : {*first, SkillType(int(skill) - int(*first))}) {
        const Strike* strike = FindStrike(part);
        if (!strike) {
            PlayAreaCombo(part, at);
        } else if (strike->pieces[0].key) {
            PlayStrike(*strike, at);
        }
    }
}

}  // namespace

void SkillEffects::Show(const std::string& key, Point at) {
    const Ref<Node> effect = ParticlePools::Instance->GetParticleEffect(key);
    if (!effect) return;
    effect->SetParent(LevelStage::Instance->SkillEffectTf(), Keep::Local);
    effect->SetWorldPosition(at);
    effect->SetOn(true);
}

void SkillEffects::PlayTriBallSkill(SkillType skill, Point at) {
    if (const Strike* strike = FindStrike(skill)) return PlayStrike(*strike, at);
    PlayAreaCombo(skill, at);
}
