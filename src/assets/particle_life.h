// What happens when an effect has ended, each time that it was played.
#pragma once
#include "engine/base/delegate.h"
#include "engine/scene/component.h"

// Comes with every node that has particles.
class ParticleLife final : public Component {
public:
    struct Fields {
        std::string stopParticlePath;  // the child whose effect ends it; empty for its own
    } fields;
    Action OnRecycleEvent;          // the way back into its pool
    Listeners<> OnParitcleStopped;  // after that, once: they are added anew for the next time
    void OnCreate() override;

private:
    void DoPlayStop();
};

// Beside `Particles` or `Effect`. Tells of the end, then does what its name says.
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

// Switches its node off when the effect has ended, and then says so.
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
    Listeners<> EndEffectEvent;  // after that, once

    void SetRecycleAction(Action call) override { RecycleEvent.Add(std::move(call)); }
    void Recycle() { RecycleEvent(); }
    void OnStart() override;

private:
    void OnParticleSystemStopped();
};
