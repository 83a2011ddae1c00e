// What one frame shows: one list of vertices in drawing order. Knows no GL, so it can be tested without a screen.
// Matrices lead to pixels of the screen, y up from the lower left corner; boxes and points are in their units.
#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "engine/base/geometry.h"

// Part of a texture, 0 to 1, `top` nearer to its first row. No texture: nothing is drawn.
struct Region {
    int texture = -1;
    float left = 0, top = 0, right = 1, bottom = 1;
};

struct Paint {
    Color color;
    float grey = 0;              // 0 to 1
    std::optional<float> shine;  // where the light band stands, 0 upper left to 1 lower right
    bool additive = false;       // adds light instead of covering
    float shineStrength = 1;
};

struct Slices {  // of a picture, in its pixels
    Size picture;
    float left = 0, bottom = 0, right = 0, top = 0;
    bool operator==(const Slices&) const = default;
};

// A letter of a text: its distance field is 0.5 at the edge and ends `spread` further out or in.
struct GlyphQuad {
    Region field;        // its texture is the number of the glyph page
    Box box;             // of the whole field
    float spread = 0;    // in the units of the box, as all lengths here
    float boldness = 0;  // how far the edge moves out to look as fat as the other fonts
};

struct Ring {
    float width = 0;  // beyond the edge of the letters
    float drop = 0;   // the ring is drawn once more so much lower
};

struct Circle {
    Point middle;
    float radius = 0;
};

struct Vertex {
    float x, y, u, v;
    uint32_t color;  // premultiplied
    float first, second, third;
};

enum class Program : uint8_t { Picture, Effect, Letters, Ring, Holes };

struct Command {
    enum Kind : uint8_t { Draw, BeginGroup, EndGroup } kind;
    Program program;
    int texture;          // of Holes: the place in DrawList::Holes()
    size_t first, count;  // quads
    Box area;             // of a group: what it covers, in whole pixels
};

class DrawList {
public:
    void Begin(Size screen);  // empties it; its memory is used again

    // Cuts everything until PopClip; clips within clips intersect. The corners are convex. What lies outside stays
    // instead with `outside`.
    void PushClip(const Matrix& matrix, std::span<const Point> corners, bool outside = false);
    void PushClip(const Matrix& matrix, const Box& box, bool outside = false);
    void PopClip();

    // What lies between fades as one picture. A single thing fades by its colour, without an off-screen target.
    void BeginGroup();
    void EndGroup(float alpha);

    void AddPicture(const Matrix& matrix, const Region& picture, const Box& to, const Paint& paint);
    // The corners are drawn `scale` times as large, or as large as fits. Without borders on one axis they fit the
    // other.
    void AddSliced(const Matrix& matrix, const Region& picture, const Slices& slices, float scale, const Box& to,
                   const Paint& paint);
    // The picture runs along the line, once or again every `repeat` units; the colour goes from one end to the other.
    void AddLine(const Matrix& matrix, const Region& picture, std::span<const Point> points, float width, float repeat,
                 const Paint& from, const Color& to);
    void AddText(const Matrix& matrix, std::span<const GlyphQuad> letters, const Color& color);
    void AddTextRing(const Matrix& matrix, std::span<const GlyphQuad> letters, const Color& color, const Ring& ring);
    // An area with round holes; more than MaxHoles are not seen.
    void AddHoles(const Matrix& matrix, const Box& to, const Color& color, std::span<const Circle> holes);
    static constexpr size_t MaxHoles = 8;

    Size Screen() const { return _screen; }
    const std::vector<Vertex>& Vertices() const { return _vertices; }  // four a quad, in a fan
    const std::vector<Command>& Commands() const { return _commands; }
    const std::vector<Circle>& Holes() const { return _holes; }  // MaxHoles for each command, in pixels

private:
    struct Edge {  // inside where x * a + y * b + c >= 0
        float a, b, c;
    };
    struct Clip {
        size_t first, count;  // edges
        bool outside;
    };
    struct Group {  // how much there was when it began
        size_t command, vertex;
        int things;
    };

    struct Brush {
        Program program;
        int texture;
    };

    void AddQuad(const Brush& brush, const Vertex (&corners)[4]);
    void Cut(size_t clip, const Brush& brush, const Vertex* corners, int count);
    void Append(const Brush& brush, const Vertex* corners, int count);
    void AddLetters(const Matrix& matrix, std::span<const GlyphQuad> letters, const Color& color, const Ring* ring);

    Size _screen;
    std::vector<Vertex> _vertices;
    std::vector<Command> _commands;
    std::vector<Circle> _holes;
    std::vector<Edge> _edges;
    std::vector<Clip> _clips;
    std::vector<Group> _groups;
    int _things = 0;  // what could overlap
};
