/*
 * Keeps idle effects per key and hands them out again instead of creating new ones. An effect
 * leaves its pool in GetParticleEffect and comes back through Recycle, which its ParticleLife
 * calls at the end of the effect. Idle ones hang below an inactive node, and their template
 * placement is restored on return.
 */
#include "assets/particle_pools.h"

#include "assets/aab_util.h"
#include "core/log_help.h"

void ParticlePools::OnCreate() {
    if (Instance) return node->Destroy();
    Instance = this;
    _parked = Node::Make("ParticlePools", node);
    _parked->SetOn(false);
}

Ref<Node> ParticlePools::GetParticleEffect(const std::string& key) {
    // The first request for a key creates its empty pool here.
    std::vector<Ref<Node>>& waiting = _allPools[key].effects;
    if (waiting.empty()) return NewParticle(key);
    const Ref<Node> effect = waiting.back();
    waiting.pop_back();
    return effect;
}

Ref<Node> ParticlePools::NewParticle(const std::string& key) {
    const Ref<Node> effect = AABUtil::InstantiateGamePrefab(key, _parked);
    const Ref<ParticleLife> life = effect ? effect->Get<ParticleLife>() : nullptr;
    if (!life) {
        LogHelp::LogError(LogLabel::System, "InstantiateGamePrefab Error key->{}{}", key,
                          effect ? ": it has no particles" : "");
        if (effect) effect->Destroy();
        return nullptr;
    }
    effect->SetOn(false);
    // Recorded before a caller can move the effect, so Recycle has the template's values to
    // restore.
    _allPools[key].placement = effect->GetPlacement();
    life->OnRecycleEvent = {this, [this, key, effect] { Recycle(key, effect); }};
    return effect;
}

void ParticlePools::Recycle(const std::string& key, Ref<Node> effect) {
    if (!effect) return;
    Pool& pool = _allPools[key];
    // An effect listed twice would be handed to two callers at once, so a second return is
    // refused.
    if (std::ranges::find(pool.effects, effect) != pool.effects.end()) {
        LogHelp::LogError(LogLabel::System, "Same Object!!{}", effect->Name());
        return;
    }
    effect->SetOn(false);
    effect->SetParent(_parked, Keep::Local);
    // Undoes any move, turn or scaling by the last user.
    effect->SetPlacement(pool.placement);
    pool.effects.push_back(effect);
}

void ParticlePools::ReservePaticle(const std::string& key, int count) {
    for (int i = 0; i < count; i++) {
        // Adds to what is already waiting: with 2 idle, a count of 3 makes 5.
        if (const Ref<Node> effect = NewParticle(key)) _allPools[key].effects.push_back(effect);
    }
}

void ParticlePools::DestoryHalf() {
    for (auto& [key, pool] : _allPools) {
        std::vector<Ref<Node>>& effects = pool.effects;
        // The target is fixed before the loop shrinks the list: 5 idle effects leave 2, and a
        // single one leaves none. Effects in use are not in the list and are not touched.
        for (const size_t left = effects.size() / 2; effects.size() > left; effects.pop_back()) {
            effects.back()->Destroy();
        }
        AABUtil::ReleaseGamePrefab(key);
    }
}
