#include "assets/particle_life.h"

#include <utility>

#include "assets/install.h"
#include "engine/base/log.h"
#include "engine/particles/particles.h"
#include "engine/scene/registered.h"

namespace {

const Registered<ParticleLife> Life("ParticleLife");
const Registered<ParticleAction> Told("ParticleAction");
const Registered<ParticleAutoDestroy> AutoDestroy("ParticleAutoDestroy");
const Registered<ParticleDestroyParent> DestroyParent("ParticleDestroyParent");
const Registered<ParticleSetParentFalse> SetParentFalse("ParticleSetParentFalse");

void CallAtEnd(const Node& node, Action call) {
    if (EffectSource* effect = node.Get<EffectSource>()) {
        effect->ended.Add(std::move(call));
    } else {
        LogError("{} has no effect whose end could be told", node.Path());
    }
}

}  // namespace

void ParticleLife::OnCreate() {
    CallAtEnd(*node, {this, &ParticleLife::DoPlayStop});
}

void ParticleLife::DoPlayStop() {
    OnRecycleEvent();
    std::exchange(OnParitcleStopped, {})();
}

void ParticleAction::OnCreate() {
    CallAtEnd(*node, {this, &ParticleAction::DoPlayStop});
}

void ParticleAction::DoPlayStop() {
    const Ref<ParticleAction> self = this;
    OnStopped();
    if (self) Finish();
}

void InstallAssets() {
    Particles::BringAlong(ClassInfo<ParticleLife>::info);
}
