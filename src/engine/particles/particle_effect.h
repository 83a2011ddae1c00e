// A particle effect as data (content/views/effects/EFFECTS.md) and as a function of time: where each particle is at a
// moment hangs on its number, its age and the seed alone.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/clips/ease.h"
#include "engine/data/value.h"
#include "engine/graphics/picture.h"

struct ParticleEffect {
    struct Range {  // by chance between both
        float from = 0, to = 0;
    };
    struct Tone {
        enum Kind : uint8_t { Fixed, Tint, Light, Deep } kind = Fixed;
        Color color;
    };
    struct CurveKey {
        float time, value;  // of a life from 0 to 1
        Ease ease;
    };
    using Curve = std::vector<CurveKey>;
    enum class Shape : uint8_t { Point, Ring, Disc, Box, Path };

    struct Part {
        std::string name;
        std::vector<Picture> pictures;
        std::vector<Tone> colors;
        std::optional<int> count;
        float rate = 0;             // a second
        std::optional<float> time;  // for which births go on
        float delay = 0;
        Range life, speed, size, turn, spin, way{0, 360};
        Point at;
        Shape shape = Shape::Point;
        Size area;  // a radius is its width
        float gravity = 0, drag = 0, orbit = 0;
        Size stretch{1, 1};
        bool along = false, additive = false, stay = false;
        Curve grow, fade;
        std::optional<Tone> to;
        float trail = 0;  // seconds
        bool IsStanding() const { return rate == 0 && !count.value_or(0); }
    };

    float length = 1;
    bool loop = false;
    Color tint;
    float scale = 1;
    std::vector<Part> parts;  // back to front
    double lastEnd = 0;       // when the last particle has gone, unless it loops
    Value own;                // its fields in the template, without those of its base

    struct Play {
        double time = 0;  // since it began
        std::optional<double> stopped;
        uint32_t seed = 1;
    };
    struct Particle {  // around the effect's middle
        const Picture* picture;
        Point place;
        Size size;
        float turn;
        Color color;
        bool additive;
        double age;
        bool stay;
    };
    void Show(const Play& play, std::vector<Particle>& into) const;  // back to front
    double End(const Play& play) const;  // when the last of those that were born before it was stopped goes

    // The fields of `Particles` in a template, over those that it has already. Answers what is wrong, "" for nothing.
    std::string Read(const Value& from);
};
