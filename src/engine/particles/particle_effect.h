// Particle effect data (content/views/effects/EFFECTS.md) and its stateless evaluation: a particle depends only on its
// index, its age and the seed.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/clips/ease.h"
#include "engine/data/value.h"
#include "engine/graphics/picture.h"

struct ParticleEffect {
    struct Range {  // a random value between the two
        float from = 0, to = 0;
    };
    struct Tone {
        enum Kind : uint8_t { Fixed, Tint, Light, Deep } kind = Fixed;
        Color color;
    };
    struct CurveKey {
        float time, value;  // time: fraction of the particle's life, 0 to 1
        Ease ease;
    };
    using Curve = std::vector<CurveKey>;
    enum class Shape : uint8_t { Point, Ring, Disc, Box, Path };

    struct Part {
        std::string name;
        std::vector<Picture> pictures;
        std::vector<Tone> colors;
        std::optional<int> count;
        float rate = 0;             // particles per second
        std::optional<float> time;  // emission duration
        float delay = 0;
        Range life, speed, size, turn, spin, way{0, 360};
        Point at;
        Shape shape = Shape::Point;
        Size area;  // for Ring and Disc, the width is the radius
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
    std::vector<Part> parts;  // in draw order
    double lastEnd = 0;       // when the last particle dies, unless it loops
    Value own;                // its fields in the template, without those of its base

    struct Play {
        double time = 0;  // since it began
        std::optional<double> stopped;
        uint32_t seed = 1;
    };
    struct Particle {  // relative to the effect's centre
        const Picture* picture;
        Point place;
        Size size;
        float turn;
        Color color;
        bool additive;
        double age;
        bool stay;
    };
    void Show(const Play& play, std::vector<Particle>& into) const;  // in draw order
    double End(const Play& play) const;  // when the last particle emitted before the stop dies

    // Merges in the `Particles` fields of a template. Returns the name of a bad field, or "" on success.
    std::string Read(const Value& from);
};
