/*
 * Plays the sound of a skill and places its particle effects around the point where it strikes.
 * Play looks the skill up in a table of sounds and offsets, and Show takes each effect from the
 * pool and puts it on the stage. A skill without a row of its own is split into the fairy skills
 * that it contains, which are played one by one; if it contains none, nothing happens.
 */
#include "level/skill_effects.h"

#include <array>

#include "assets/aab_util.h"
#include "assets/particle_pools.h"
#include "assets/sound_base.h"
#include "board/convert_coord.h"
#include "board/views/level_stage.h"

namespace {

struct Piece {
    // Null marks an unused place among the three of a Look; Play skips it, and KeyOf must not get
    // it.
    const char* key = nullptr;
    int x = 0, y = 0;  // cell radii from the middle
};
struct Look {
    int skill;
    const char* sound;
    std::array<Piece, 3> pieces;
};
constexpr const char *Bomb = "FX_Skill_Bomb", *Mill = "FX_Skill_WindMill", *Can = "FX_Skill_Can",
                     *Cracker = "FX_Skill_Firecracker", *Pineapple = "FX_Skill_Pineapple";

// Offsets are multiplied by ConvertCoord::Radius: {Mill, -2} stands two radii to the left of the
// strike, {Can, 0, 2} two along y. A row with empty pieces has only a sound here.
constexpr Look Looks[] = {
    {1, "game_skill_red", {{{Bomb}}}},
    {2, "game_skill_green", {{{Mill}}}},
    {3, "game_skill_red_green", {{{Mill, -2}, {Mill}, {Mill, 2}}}},
    {4, "game_skill_orange", {{{Can}}}},
    {5, "game_skill_red_orange", {{{Can, 0, -2}, {Can}, {Can, 0, 2}}}},
    {6, "game_skill_green_orange", {{{Can}, {Mill, -1}, {Mill, 1}}}},
    {7, "game_skill3", {{{Cracker}}}},
    {10, "game_skill_green", {{{Mill, -1}, {Mill, 1}}}},
    {11, "game_skill3", {{{Cracker}}}},
    {12, "game_skill_orange", {{{Can, 0, 2}, {Can}}}},
    {13, "game_skill3", {{{Cracker}}}},
    {14, "game_skill3", {{{Cracker}}}},
    {15, "game_skill4", {{{Pineapple}}}},
    {int(SkillType::TwoCircle), "game_skill_blue01", {{{"FX_Skill_Top"}}}},
    {int(SkillType::LineLaser), "game_props_rocket", {}},
    {int(SkillType::RemoveColor), "game_props_rainbow", {}},
    {int(SkillType::OneArea), "game_skill_blue03", {}},
    {int(SkillType::ShortRow), "game_skill_orange01", {{{"FX_Skill_TinyCan"}}}},
    {int(SkillType::ShortCol), "game_skill_green01", {{{"FX_Skill_TinyWindMill"}}}},
    {int(SkillType::FourSkill), "game_skill4", {{{Pineapple}}}},
    {int(SkillType::BlackHole), "", {{{"BallsHit/FX_Base_BlackHoleHit.prefab"}}}},
    {int(SkillType::FistBox), "game_ball_fistball", {}},
    {int(SkillType::Boom2r), "game_skill_boom2r", {}},
};
// What fairies strike with, in wipes that met.
constexpr SkillType FairySkills[] = {SkillType::OneArea, SkillType::TwoCircle, SkillType::ShortRow,
                                     SkillType::ShortCol};

const Look* FindLook(SkillType skill) {
    for (const Look& look : Looks) {
        if (look.skill == int(skill)) return &look;
    }
    return nullptr;
}

std::string KeyOf(const Piece& piece) {  // weak devices have lighter variants of these two
    // This compares addresses, not text, so a row must use the constants Can and Cracker
    // themselves; the same name spelled out as a literal might miss the lighter variant.
    return piece.key == Can || piece.key == Cracker ? AABUtil::GetPrefabKey(piece.key) : piece.key;
}

}  // namespace

void SkillEffects::Show(const std::string& key, Point at) {
    const Ref<Node> effect = ParticlePools::Instance->GetParticleEffect(key);
    if (!effect) return;
    // The parent comes first: with Keep::Local a change of parent would shift a world position
    // that was already set.
    effect->SetParent(LevelStage::Instance->SkillEffectTf(), Keep::Local);
    effect->SetWorldPosition(at);
    effect->SetOn(true);
}

void SkillEffects::Play(SkillType skill, Point at) {
    const Look* look = FindLook(skill);
    if (!look) {
        for (const SkillType part : FairySkills) {
            // Taking a part's value off leaves the rest of the combination for the next call.
            // OneArea with ShortRow plays OneArea, then finds ShortRow in the table. Each fairy
            // skill needs its own row in Looks, or it would be split into itself without end.
            if (!IsContainSkill(skill, part)) continue;
            Play(part, at);
            return Play(SkillType(int(skill) - int(part)), at);
        }
        return;
    }
    SoundBase::Play(look->sound);
    for (const Piece& piece : look->pieces) {
        if (piece.key) Show(KeyOf(piece), at + Point{float(piece.x), float(piece.y)} * ConvertCoord::Radius);
    }
}
