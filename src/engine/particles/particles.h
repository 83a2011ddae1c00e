// Particle effect components. An effect restarts at each activation and calls `ended` once when it finishes.
#pragma once
#include <memory>

#include "engine/base/delegate.h"
#include "engine/graphics/drawable.h"
#include "engine/particles/particle_effect.h"

// Common interface of Particles and Effect.
class EffectSource {
public:
    virtual ~EffectSource() = default;
    virtual void StopEffect() = 0;  // stops emitting; ends at the latest when the last particle dies
    Listeners<> ended;              // its length has elapsed; particles may still be visible
};

class Particles final : public Drawable, public EffectSource {
public:
    Particles();
    const ParticleEffect& Data() const { return *_data; }
    // These change only this instance. `part` is the part's name.
    void SetCount(std::string_view part, int count);
    void SetArea(std::string_view part, Size area);

    void StopEffect() override;
    bool IsPlaying() const { return _playing; }  // true until `ended` is called
    void OnEnable() override;
    void OnDisable() override { _playing = _visible = false; }
    void Draw(DrawList& list, const Matrix& toScreen) override;
    // The current particles, relative to the node's pivot. The buffer is shared: valid until the next call on any
    // instance.
    const std::vector<ParticleEffect::Particle>& Visible();

    // Registers a component that is added to every template node with particles.
    static void AddCompanion(const ComponentClass& companion);

private:
    friend struct ParticlesClass;
    friend struct ParticleStep;
    void Step();
    ParticleEffect::Part* Change(std::string_view part);
    Point PlaceBefore(double seconds) const;

    struct HistoryEntry {
        double time = 0;
        Point at;
    };
    std::shared_ptr<const ParticleEffect> _data;
    ParticleEffect::Play _play;
    double _began = 0, _end = 0, _lastEnd = 0;
    std::vector<HistoryEntry> _history;  // ring buffer of the node's positions, for particles that stay behind
    size_t _historyNext = 0;
    bool _playing = false, _visible = false, _listed = false;
};

// Plays the effect with this key while its node is on.
class Effect final : public Component, public EffectSource {
public:
    struct Fields {
        std::string key;
        Ref<Node> copy;  // the instance, created at the first activation
    } fields;
    void StopEffect() override;
    void OnCreate() override;

private:
    void OnEnd() { ended(); }
};
