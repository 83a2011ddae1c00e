#include "engine/particles/particle_effect.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/base/theme.h"

namespace {

using Part = ParticleEffect::Part;

constexpr float Degree = float(M_PI / 180);
constexpr double FadeOut = 0.3;  // seconds; for a looping effect's static pictures after a stop

// Random generator that gives the same numbers for a seed on every device.
class ParticleRandom {
public:
    ParticleRandom(uint32_t seed, size_t part, int number)
        : _state(seed * 7919u + uint32_t(part) * 104729u + uint32_t(number) * 1299709u) {}
    float Roll() {
        _state += 0x6d2b79f5;
        uint32_t t = (_state ^ _state >> 15) * (_state | 1);
        t = (t + (t ^ t >> 7) * (t | 61)) ^ t;
        return float((t ^ t >> 14) * 0x1p-32);
    }
    float Roll(const ParticleEffect::Range& range) { return range.from + (range.to - range.from) * Roll(); }

private:
    uint32_t _state;
};

Color ColorOf(const ParticleEffect::Tone& tone, const Color& tint) {
    switch (tone.kind) {
        case ParticleEffect::Tone::Tint:
            return tint;
        case ParticleEffect::Tone::Light:
            return Mix(tint, Color(), 0.6f);
        case ParticleEffect::Tone::Deep:
            return Mix(tint, CurrentTheme.particleShade, 0.35f);
        default:
            return tone.color;
    }
}

float ValueAt(const ParticleEffect::Curve& curve, float life) {
    size_t next = 0;
    while (next < curve.size() && curve[next].time <= life) next++;
    if (next == 0) return curve[0].value;
    if (next == curve.size()) return curve.back().value;
    const auto &from = curve[next - 1], &to = curve[next];
    return from.value + (to.value - from.value) * float(Eased(to.ease, (life - from.time) / (to.time - from.time)));
}

// The index range of a part's particles that may be alive at a given time, and their emission times.
struct Emission {
    Emission(const ParticleEffect& effect, const Part& part, double time) : part(part) {
        if (part.rate > 0) {
            const double rest = std::max(0.f, effect.length - part.life.to - part.delay);
            const double until =
                effect.loop ? time : std::min<double>(time, part.delay + part.time.value_or(float(rest)));
            first = std::max(0, int(std::ceil((time - part.life.to - part.delay) * part.rate)));
            last = int(std::floor((until - part.delay) * part.rate));
        } else {
            last = part.count.value_or(1) - 1;
        }
    }
    double Late(int i) const {  // emission time, relative to the part's start
        return part.rate > 0 ? i / double(part.rate) : part.time.value_or(0) * double(i) / part.count.value_or(1);
    }
    const Part& part;
    int first = 0, last;
};

// One particle's random start values. The order of the rolls is fixed, so a seed always looks the same.
struct InitialState {
    InitialState(const Part& part, ParticleRandom& random, float life, int number, double late)
        : life(life),
          size(random.Roll(part.size)),
          spin(random.Roll(part.spin)),
          speed(random.Roll(part.speed)),
          turn(random.Roll(part.turn)) {
        const int count = part.count.value_or(0);
        const float spread = count ? (float(number) + random.Roll()) / float(count) : random.Roll();
        const float way = (part.way.from + (part.way.to - part.way.from) * spread) * Degree;
        direction = {std::cos(way), std::sin(way)};
        at = part.at;
        switch (part.shape) {
            case ParticleEffect::Shape::Point:
                break;
            case ParticleEffect::Shape::Ring:
                at += direction * part.area.width;
                break;
            case ParticleEffect::Shape::Disc:
                at += direction * (part.area.width * std::sqrt(random.Roll()));
                break;
            case ParticleEffect::Shape::Box: {
                const float x = random.Roll() - 0.5f, y = random.Roll() - 0.5f;
                at += {x * part.area.width, y * part.area.height};
                break;
            }
            case ParticleEffect::Shape::Path: {
                const float along = part.rate > 0 ? float(late) / std::max(part.time.value_or(1), 1e-3f)
                                                  : (float(number) + 0.5f) / float(std::max(1, count));
                at += {along * part.area.width, along * part.area.height};
                break;
            }
        }
    }
    Point PlaceAt(const Part& part, float age) const {
        const float way = part.drag ? (1 - std::exp(-part.drag * age)) / part.drag : age;
        const float fall = part.gravity * (part.drag ? (age - way) / part.drag : age * age / 2);
        const Point place = at + direction * (speed * way) - Point{0, fall};
        if (!part.orbit) return place;
        return TransformDirection(TransformMatrix({}, part.orbit * age), place);
    }
    float life, size, spin, speed, turn;
    Point at, direction;
};

const Picture& Streak() {
    static const Picture streak("fx/streak");
    return streak;
}

}  // namespace

void ParticleEffect::Show(const Play& play, std::vector<Particle>& into) const {
    for (size_t place = 0; place < parts.size(); place++) {
        const Part& part = parts[place];
        const bool stands = loop && part.IsStanding();  // static pictures restart after each life
        const Emission emission(*this, part, play.time);
        for (int i = emission.first; i <= emission.last; i++) {
            const double late = emission.Late(i), birth = part.delay + late;
            if (!stands && (birth > play.time || birth > play.stopped.value_or(play.time))) continue;
            ParticleRandom random(play.seed, place, i);
            const float life = random.Roll(part.life);
            double age = play.time - birth;
            float alpha = 1;
            if (stands) {
                age -= std::floor(age / life) * life;
                if (play.stopped) alpha = std::max(0.f, 1 - float((play.time - *play.stopped) / FadeOut));
            }
            if (age > life) continue;
            const InitialState initial(part, random, life, i, late);
            const float lived = float(age), share = lived / life;
            Color color = part.colors.empty() ? Color() : ColorOf(part.colors[size_t(i) % part.colors.size()], tint);
            if (part.to) color = Mix(color, ColorOf(*part.to, tint), share);
            alpha *= color.alpha * ValueAt(part.fade, share);
            const float size = initial.size * ValueAt(part.grow, share);
            if (alpha <= 0 || size <= 0) continue;
            color.alpha = std::min(1.f, alpha);

            const Point at = initial.PlaceAt(part, lived);
            if (part.trail > 0 && lived > 0) {
                const Point from = initial.PlaceAt(part, std::max(0.f, lived - part.trail));
                Color faint = color;
                faint.alpha = std::min(1.f, alpha * 0.7f);
                if (const float way = Distance(from, at); way > 1) {
                    into.push_back({&Streak(),
                                    (at + from) * (scale / 2),
                                    {way * scale, size * 0.6f * scale},
                                    DegreesOf(at - from),
                                    faint,
                                    part.additive,
                                    0,
                                    false});
                }
            }
            const Picture& picture = part.pictures[size_t(i) % part.pictures.size()];
            const Size own = picture.GetSize();
            const float large = size * scale / std::max({own.width, own.height, 1.f});
            const float heading = part.along ? DegreesOf(at - initial.PlaceAt(part, std::max(0.f, lived - 0.01f))) : 0;
            into.push_back({&picture,
                            at * scale,
                            {own.width * large * part.stretch.width, own.height * large * part.stretch.height},
                            initial.turn + initial.spin * lived + heading,
                            color,
                            part.additive,
                            age,
                            part.stay});
        }
    }
}

double ParticleEffect::End(const Play& play) const {
    const double stopped = play.stopped.value_or(play.time);
    double end = stopped;
    for (size_t place = 0; place < parts.size(); place++) {
        const Part& part = parts[place];
        if (loop && part.IsStanding()) {
            end = std::max(end, stopped + FadeOut);
            continue;
        }
        const Emission emission(*this, part, stopped);
        for (int i = emission.first; i <= emission.last; i++) {
            const double birth = part.delay + emission.Late(i);
            if (birth <= stopped) end = std::max(end, birth + ParticleRandom(play.seed, place, i).Roll(part.life));
        }
    }
    return end;
}
