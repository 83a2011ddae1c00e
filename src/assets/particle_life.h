// What happens when an effect has ended, each time that it was played.
#pragma once
#include "engine/base/delegate.h"
#include "engine/scene/component.h"

// Comes with every node that has particles.
class ParticleLife final : public Component {
public:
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
