// Draw list: one frame's vertices and draw commands, in draw order. It doesn't use GL, so tests need no screen.
// Matrices map local boxes and points to screen pixels, y up from the lower left corner.
#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "engine/base/geometry.h"

// UV rectangle, 0 to 1; `top` is nearer to the first row. Without a texture nothing is drawn.
struct Region {
    int texture = -1;
    float left = 0, top = 0, right = 1, bottom = 1;
};

struct Paint {
    Color color;
    float grey = 0;              // 0 to 1
    std::optional<float> shine;  // position of the shine band, 0 upper left to 1 lower right
    bool additive = false;       // additive blending
    float shineStrength = 1;
};

struct Slices {  // 9-slice borders, in the picture's pixels
    Size picture;
    float left = 0, bottom = 0, right = 0, top = 0;
    bool operator==(const Slices&) const = default;
};

// One glyph of a text. Its distance field is 0.5 at the edge and reaches `spread` outwards and inwards.
struct GlyphQuad {
    Region field;        // its texture is the glyph page index
    Box box;             // of the whole field
    float spread = 0;    // in the box's units, like all lengths here
    float boldness = 0;  // moves the edge outwards to match the other fonts' weight
};

struct Ring {
    float width = 0;  // of the outline, beyond the glyph's edge
    float drop = 0;   // drop shadow: the outline is drawn again this much lower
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
    int texture;          // for Holes: index of its set in DrawList::Holes()
    size_t first, count;  // quads
    Box area;             // a group's bounds, in whole pixels
};

class DrawList {
public:
    void Begin(Size screen);  // clears the list, keeping its capacity

    // Clips to a convex polygon until PopClip; nested clips intersect. `outside` keeps the outside instead.
    void PushClip(const Matrix& matrix, std::span<const Point> corners, bool outside = false);
    void PushClip(const Matrix& matrix, const Box& box, bool outside = false);
    void PopClip();

    // Opacity group: its content fades as one picture. A single item fades by vertex colour, without a render target.
    void BeginGroup();
    void EndGroup(float alpha);

    void AddPicture(const Matrix& matrix, const Region& picture, const Box& to, const Paint& paint);
    // 9-slice. Corners are scaled by `scale`, or less if they don't fit. If one axis has no borders, the corners scale
    // with the box.
    void AddSliced(const Matrix& matrix, const Region& picture, const Slices& slices, float scale, const Box& to,
                   const Paint& paint);
    void AddText(const Matrix& matrix, std::span<const GlyphQuad> glyphs, const Color& color);
    void AddTextRing(const Matrix& matrix, std::span<const GlyphQuad> glyphs, const Color& color, const Ring& ring);
    // A filled box with up to MaxHoles round holes.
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
    struct Group {  // counts at BeginGroup
        size_t command, vertex;
        int itemCount;
    };

    struct Brush {
        Program program;
        int texture;
    };

    void AddQuad(const Brush& brush, const Vertex (&corners)[4]);
    void Cut(size_t clip, const Brush& brush, const Vertex* corners, int count);
    void Append(const Brush& brush, const Vertex* corners, int count);
    void AddGlyphs(const Matrix& matrix, std::span<const GlyphQuad> glyphs, const Color& color, const Ring* ring);

    Size _screen;
    std::vector<Vertex> _vertices;
    std::vector<Command> _commands;
    std::vector<Circle> _holes;
    std::vector<Edge> _edges;
    std::vector<Clip> _clips;
    std::vector<Group> _groups;
    int _itemCount = 0;  // items added so far; two or more may overlap
};
