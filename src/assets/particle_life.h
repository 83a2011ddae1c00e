// Components that react when a particle effect ends: recycle it, destroy it, deactivate it or notify listeners.
#pragma once
#include "engine/base/delegate.h"
#include "engine/scene/component.h"

// Added automatically to every template node that has particles.
class ParticleLife final : public Component {
public:
    struct Fields {
        std::string stopParticlePath;  // the child whose effect is watched; empty for this node
    } fields;
    Action OnRecycleEvent;          // returns it to its pool
    Listeners<> OnParitcleStopped;  // called after OnRecycleEvent, then cleared
    void OnCreate() override;

private:
    void DoPlayStop();
};

// Needs `Particles` or `Effect` on the same node. At the effect's end it calls OnStopped, then Finish.
class ParticleAction : public Component {
public:
    Listeners<> OnStopped;
    void OnCreate() override;

protected:
    virtual void Finish() {}

private:
    void DoPlayStop();
};
class ParticleAutoDestroy final : public ParticleAction {
    void Finish() override { node->Destroy(); }
};
class ParticleDestroyParent final : public ParticleAction {
    void Finish() override { node->Parent()->Destroy(); }
};
class ParticleSetParentFalse final : public ParticleAction {
    void Finish() override { node->Parent()->SetOn(false); }
};

// Deactivates its node when the effect ends, then calls EndEffectEvent.
class ParticleSystemCtrl final : public Component {
public:
    Listeners<> EndEffectEvent;
    void OnCreate() override;
};

class IEffectStop {
public:
    virtual void SetRecycleAction(Action call) = 0;
};

// Added to a node at run time, to learn when its effect, or that of a child, has ended.
class WipeAnimationStop final : public Component, public IEffectStop {
public:
    struct Fields {
        std::string particlePath;
    } fields;
    Listeners<> RecycleEvent;
    Listeners<> EndEffectEvent;  // called after RecycleEvent, then cleared

    void SetRecycleAction(Action call) override { RecycleEvent.Add(std::move(call)); }
    void Recycle() { RecycleEvent(); }
    void OnStart() override;

private:
    void OnParticleSystemStopped();
};
