// Effects on nodes. They begin anew at each activation, always end, and say so once.
#pragma once
#include <memory>

#include "engine/base/delegate.h"
#include "engine/graphics/drawable.h"
#include "engine/particles/particle_effect.h"

// What a node with an effect can be asked, whether it has the particles itself or plays them by their key.
class EffectSource {
public:
    virtual ~EffectSource() = default;
    virtual void StopEffect() = 0;  // softly: nothing new is born, and the last one to go is the end
    Listeners<> ended;              // its length is over, whatever is still to be seen
};

class Particles final : public Drawable, public EffectSource {
public:
    Particles();
    const ParticleEffect& Data() const { return *_data; }
    // Only of this copy. Parts go by their names.
    void SetCount(std::string_view part, int count);
    void SetArea(std::string_view part, Size area);

    void StopEffect() override;
    bool IsPlaying() const { return _playing; }  // its end is still to come
    void OnEnable() override;
    void OnDisable() override { _playing = _visible = false; }
    void Draw(DrawList& list, const Matrix& toScreen) override;
    // What it shows now, around the node's pivot. Valid until anybody's next call.
    const std::vector<ParticleEffect::Particle>& Visible();

    // Components that every node with particles gets in its template.
    static void AddCompanion(const ComponentClass& companion);

private:
    friend struct ParticlesClass;
    friend struct ParticleStep;
    void Step();
    ParticleEffect::Part* Change(std::string_view part);
    Point Behind(double age) const;

    struct Place {
        double time = 0;
        Point at;
    };
    std::shared_ptr<const ParticleEffect> _data;
    ParticleEffect::Play _play;
    double _began = 0, _end = 0, _lastEnd = 0;
    std::vector<Place> _way;  // of the node, for particles that stay behind; the oldest is replaced
    size_t _wayNext = 0;
    bool _playing = false, _visible = false, _listed = false;
};

// Plays the effect with this key while its node is on.
class Effect final : public Component, public EffectSource {
public:
    struct Fields {
        std::string key;
        Ref<Node> copy;  // made at the first activation
    } fields;
    void StopEffect() override;
    void OnCreate() override;

private:
    void OnEnd() { ended(); }
};
