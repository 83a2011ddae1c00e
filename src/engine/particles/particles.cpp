#include "engine/particles/particles.h"

#include <algorithm>
#include <cmath>

#include "engine/assets/template.h"
#include "engine/base/random.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "engine/time/clocks.h"

struct ParticlesClass : Registered<Particles> {
    ParticlesClass() : Registered("Particles") {
        ClassInfo<Particles>::info.copy = [](const Component& from, Component& to) {
            static_cast<Particles&>(to)._data = static_cast<const Particles&>(from)._data;
        };
        ClassInfo<Particles>::info.read = [](const Value& from, Component& to) {
            auto& particles = static_cast<Particles&>(to);
            const auto data = std::make_shared<ParticleEffect>(*particles._data);
            particles._data = data;
            const std::string error = data->Read(from);
            for (const ParticleEffect::Part& part : data->parts) {
                for (const Picture& picture : part.pictures) picture.Prepare();
            }
            for (const ComponentClass* companion : Companions()) {
                if (!to.node->Find(*companion)) to.node->Add(*companion);
            }
            return error;
        };
    }
    static std::vector<const ComponentClass*>& Companions() {
        static std::vector<const ComponentClass*> companions;
        return companions;
    }
};

namespace {

const ParticlesClass Class;
const Registered<Effect> EffectClass("Effect");

constexpr int Frames = 60;  // per second, at most

std::vector<Ref<Particles>> Playing;

}  // namespace

struct ParticleStep {
    static void Run() {
        const size_t count = Playing.size();
        for (size_t i = 0; i < count; i++) {
            if (Particles* particles = Playing[i].Get()) particles->Step();
        }
        std::erase_if(Playing, [](const Ref<Particles>& particles) {
            if (particles && particles->_visible) return false;
            if (particles) particles->_listed = false;
            return true;
        });
    }
};

namespace {

const FrameStep Step(FramePhase::Particles, &ParticleStep::Run);

}  // namespace

Particles::Particles() {
    static const auto nothing = std::make_shared<const ParticleEffect>();
    _data = nothing;
}

void Particles::AddCompanion(const ComponentClass& companion) {
    auto& companions = ParticlesClass::Companions();
    if (std::ranges::count(companions, &companion) == 0) companions.push_back(&companion);
}

ParticleEffect::Part* Particles::Change(std::string_view part) {
    const auto changed = std::make_shared<ParticleEffect>(*_data);
    _data = changed;
    const auto found = std::ranges::find(changed->parts, part, &ParticleEffect::Part::name);
    return found == changed->parts.end() ? nullptr : &*found;
}

void Particles::SetCount(std::string_view part, int count) {
    if (ParticleEffect::Part* changed = Change(part)) changed->count = count;
}

void Particles::SetArea(std::string_view part, Size area) {
    if (ParticleEffect::Part* changed = Change(part)) changed->area = area;
}

void Particles::OnEnable() {
    _began = GameTime().now;
    _play = {.seed = LookRandom().Next()};
    _end = _data->loop ? INFINITY : _data->length;
    _lastEnd = _data->loop ? INFINITY : std::max(_end, _data->lastEnd);
    _playing = _visible = true;
    if (!_listed) Playing.push_back(this);
    _listed = true;
    float longest = 0;
    for (const ParticleEffect::Part& part : _data->parts) {
        if (part.stay) longest = std::max(longest, part.life.to);
    }
    _history.assign(longest > 0 ? size_t(longest * Frames) + 2 : 0,
                    {_began, Point{node->ToWorld().x0, node->ToWorld().y0}});
}

void Particles::StopEffect() {
    if (!_visible || _play.stopped) return;
    _play.time = GameTime().now - _began;
    _play.stopped = _play.time;
    _lastEnd = _data->End(_play);
    _end = std::min(_end, _lastEnd);
}

void Particles::Step() {
    if (!_visible) return;
    _play.time = GameTime().now - _began;
    if (!_history.empty()) {
        _history[_historyNext % _history.size()] = {_play.time, {node->ToWorld().x0, node->ToWorld().y0}};
        _historyNext++;
    }
    if (_play.time >= _lastEnd - TimeEpsilon) _visible = false;
    if (!_playing || _play.time < _end - TimeEpsilon) return;
    _playing = false;
    ended();
}

// Where the node was, in the scene's canvas units.
Point Particles::PlaceBefore(double seconds) const {
    const double then = _play.time - seconds;
    const HistoryEntry* nearest = &_history[0];
    for (const HistoryEntry& place : _history) {
        if (std::abs(place.time - then) < std::abs(nearest->time - then)) nearest = &place;
    }
    return nearest->at;
}

const std::vector<ParticleEffect::Particle>& Particles::Visible() {
    static std::vector<ParticleEffect::Particle> particles;  // reused to avoid allocations
    particles.clear();
    particles.reserve(1000);
    if (!_visible) return particles;
    _data->Show(_play, particles);
    const Point middle = node->LocalBox().Middle();
    const Matrix& world = node->ToWorld();
    const std::optional<Matrix> toLocal = _history.empty() ? std::nullopt : Invert(world);
    for (ParticleEffect::Particle& particle : particles) {
        particle.place += middle;
        if (!particle.stay || !toLocal) continue;
        particle.place += TransformDirection(*toLocal, PlaceBefore(particle.age) - Point{world.x0, world.y0});
    }
    return particles;
}

void Particles::Draw(DrawList& list, const Matrix& toScreen) {
    for (const ParticleEffect::Particle& particle : Visible()) {
        const auto [width, height] = particle.size;
        list.AddPicture(Multiply(toScreen, TransformMatrix(particle.place, particle.turn)), particle.picture->Use(),
                        {-width / 2, -height / 2, width, height},
                        {.color = particle.color, .additive = particle.additive});
    }
}

void Effect::OnCreate() {
    if (!fields.copy) {
        const Ref<Template> effect = Template::Find("effects/" + fields.key);  // views may have the same name
        if (!effect) return;
        fields.copy = effect->Copy(node);
        fields.copy->SetSiblingIndex(0);  // over the node's own picture, under its children
    }
    if (EffectSource* source = fields.copy->Get<EffectSource>()) source->ended.Add(Action(this, &Effect::OnEnd));
}

void Effect::StopEffect() {
    EffectSource* source = fields.copy ? fields.copy->Get<EffectSource>() : nullptr;
    if (source) source->StopEffect();
}
