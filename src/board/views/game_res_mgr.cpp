#include "board/views/game_res_mgr.h"

#include <fmt/core.h>

#include <unordered_map>

#include "assets/particle_pools.h"
#include "assets/sprite_atlas_mgr.h"
#include "core/log_help.h"
#include "engine/base/random.h"
#include "engine/scene/registered.h"

namespace {

const Registered<GameResMgr> GameResMgrClass("GameResMgr");

const std::unordered_map<BubbleType, std::string> HideEffects = {
    {BubbleType::None, "FX_Base_Fall"},
    {BubbleType::Rezoru, "BallEffect{number}"},
    {BubbleType::Stone, "FX_Base_IronHit"},
    {BubbleType::Empty, "FX_Base_BalloonHit"},
    {BubbleType::SafeCat, "CatBall_Hit"},
    {BubbleType::IceShell, "FX_Base_IceHit"},
    {BubbleType::FogShell, "FX_Base_CloudHit"},
    {BubbleType::CloudBall, "FX_Base_BubbleHit"},
    {BubbleType::OneLock, "FX_Base_LockHit"},
    {BubbleType::LineLock, "FX_Base_LockHit"},
    {BubbleType::Angle60Lock, "FX_Base_LockHit"},
    {BubbleType::Angle120Lock, "FX_Base_LockHit"},
    {BubbleType::EndFetters, "FX_Base_ChainHit"},
    {BubbleType::LineFetters, "FX_Base_ChainHit"},
    {BubbleType::OnOffPet, "FX_Base_SharkHit"},
    {BubbleType::PlateBall, "FX_Base_DishHit"},
    {BubbleType::DoubleColorBall, "FX_Base_DonutsHit"},
    {BubbleType::WishBottleBall, "FX_Base_BottleHit"},
    {BubbleType::NebulaBall, "FX_Base_GemBallHit"},
    {BubbleType::DyeingBall, "FX_Base_DirDyeHit_{color}"},
    {BubbleType::MirrorBall, "FX_Base_MirrorHit"},
    {BubbleType::Variant, "FX_Base_TransBallHit"},
    {BubbleType::FireFly, "FX_Base_FireFlyBallHit_{color}"},
    {BubbleType::Aircraft, "ElementsHit/FX_Base_AircraftBallHit.prefab"},
    {BubbleType::Hemlet, "ElementsHit/FX_Base_HemletElementHit.prefab"},
    {BubbleType::BlackHole, "BallsHit/FX_Base_BlackHoleHit.prefab"},
    {BubbleType::GiftBall, "BallsHit/FX_Base_RanGiftBallHit.prefab"},
    {BubbleType::Boom2rBall, "FX_Base_SmallBombHit"},
};

}  // namespace

Picture GameResMgr::GetBallBurstSprite(EColorType color) const {
    const size_t index = size_t(color) - 1;
    if (index >= fields.FragmentIcons.size()) return {};
    const std::vector<std::string>& names = fields.FragmentIcons[index];
    if (names.empty()) return {};
    return SpriteAtlasMgr::GetGameSprite(names[size_t(LookRandom().Below(int(names.size())))]);
}

Ref<Node> GameResMgr::GetBubbleHideEffect(BubbleType kind, EColorType color) {
    LogHelp::LogDebug(LogLabel::Game, "GetBubbleHideEffect!!!");
    const auto found = HideEffects.find(kind);
    if (found == HideEffects.end()) return nullptr;
    std::string key = found->second;
    if (key.ends_with('}')) {
        if (color == EColorType::None) return nullptr;
        key = fmt::format(fmt::runtime(key), fmt::arg("number", int(color)), fmt::arg("color", NameOf(color)));
    }
    return ParticlePools::Instance->GetParticleEffect(key);
}

void GameResMgr::PlayEffectAt(const Node& at, Ref<Node> effect) {
    if (!effect) return;
    effect->SetParent(at.Parent(), Keep::Local);
    effect->SetWorldPosition(at.WorldPosition());
    effect->SetOn(true);
}
