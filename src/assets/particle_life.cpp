/*
 * Turns the end of a particle effect into follow-up actions. Each component subscribes to an
 * EffectSource's ended event when it is created or started, and its handler then recycles,
 * destroys or deactivates nodes and calls listeners. The order within each handler matters,
 * because a listener may reuse or destroy the very node that is reporting.
 */
#include "assets/particle_life.h"

#include <utility>

#include "assets/install.h"
#include "core/log_help.h"
#include "engine/particles/particles.h"
#include "engine/scene/registered.h"

namespace {

const Registered<ParticleLife> Life("ParticleLife");
const Registered<ParticleAction> PlainAction("ParticleAction");
const Registered<ParticleAutoDestroy> AutoDestroy("ParticleAutoDestroy");
const Registered<ParticleDestroyParent> DestroyParent("ParticleDestroyParent");
const Registered<ParticleSetParentFalse> SetParentFalse("ParticleSetParentFalse");
const Registered<ParticleSystemCtrl> SystemCtrl("ParticleSystemCtrl");
const Registered<WipeAnimationStop> WipeStop("WipeAnimationStop");

void CallAtEnd(const Node& node, Action call) {
    if (EffectSource* effect = node.Get<EffectSource>()) {
        effect->ended.Add(std::move(call));
    } else {
        LogError("{} has no effect whose end could be told", node.Path());
    }
}

}  // namespace

void ParticleLife::OnCreate() {
    // An empty path watches this node; a path that matches no child gives null and ends in the
    // error below.
    const Ref<Node> stopping = fields.stopParticlePath.empty() ? node : node->Find(fields.stopParticlePath);
    EffectSource* effect = stopping ? stopping->Get<EffectSource>() : nullptr;
    if (!effect)
        return LogHelp::LogError(LogLabel::System, "ParticleLife no find!! {}  {}", fields.stopParticlePath,
                                 node->Name());
    effect->ended.Add({this, &ParticleLife::DoPlayStop});
}

void ParticleLife::DoPlayStop() {
    // Recycling comes first, so the listeners run when the effect is already back in its pool.
    OnRecycleEvent();
    // The list is emptied before it is called, so a listener added during the call is kept for the
    // next run instead of being cleared with the old ones.
    std::exchange(OnParitcleStopped, {})();
}

void ParticleAction::OnCreate() {
    CallAtEnd(*node, {this, &ParticleAction::DoPlayStop});
}

void ParticleAction::DoPlayStop() {
    // A listener may destroy this component. The Ref then turns null and Finish, which uses the
    // node, is skipped.
    const Ref<ParticleAction> self = this;
    OnStopped();
    if (self) Finish();
}

void ParticleSystemCtrl::OnCreate() {
    CallAtEnd(*node, {this, [this] {
                          // Switched off before the listeners run, so one that switches the node
                          // on again has the last word.
                          node->SetOn(false);
                          EndEffectEvent();
                      }});
}

void WipeAnimationStop::OnStart() {
    const std::string& path = fields.particlePath;
    EffectSource* effect = nullptr;
    if (!path.empty()) {
        const Ref<Node> child = node->Find(path);
        LogHelp::LogDebug(LogLabel::System, "not find 1!! {}", path);
        LogHelp::LogDebug(LogLabel::System, "not find{}!! {}", child ? " 2" : "", path);
        if (child) effect = child->Get<EffectSource>();
    }
    // Without a path, a matching child or an effect on that child, the node's own effect is
    // watched instead.
    if (!effect) {
        LogHelp::LogDebug(LogLabel::System, "not find 2.1!! {}", path);
        effect = node->Get<EffectSource>();
    }
    if (!effect) return LogHelp::LogError(LogLabel::System, "Not Find ParticleSystem!!{}  {}", node->Name(), path);
    effect->ended.Add({this, &WipeAnimationStop::OnParticleSystemStopped});
}

void WipeAnimationStop::OnParticleSystemStopped() {
    LogHelp::LogDebug(LogLabel::System, "not find3!! {}", fields.particlePath);
    Recycle();
    // RecycleEvent keeps its listeners for later runs, while these are taken out before the call
    // and so hear of one end only.
    std::exchange(EndEffectEvent, {})();
}

void InstallAssets() {
    Particles::AddCompanion(ClassInfo<ParticleLife>::info);
}
