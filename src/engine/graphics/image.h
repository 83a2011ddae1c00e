// Components that draw a picture: Image for the UI, where it catches touches, and Sprite for the world.
#pragma once
#include <array>
#include <string_view>

#include "engine/graphics/drawable.h"
#include "engine/graphics/picture.h"

enum class PictureFit { Inside, Cover, Stretch };          // Inside and Cover keep the aspect ratio
enum class FillFrom { Left, Right, Top, Bottom, Circle };  // Circle: clockwise from the top
enum class MaskUse { None, Inside, Outside };              // relative to the union of all enabled masks
inline std::array<std::string_view, 3> NamesOf(PictureFit) {
    return {"inside", "cover", "stretch"};
}
inline std::array<std::string_view, 5> NamesOf(FillFrom) {
    return {"left", "right", "top", "bottom", "circle"};
}
inline std::array<std::string_view, 3> NamesOf(MaskUse) {
    return {"none", "inside", "outside"};
}

// 9-slice settings. In templates: true, a scale for the corners, or "x" for horizontal only.
struct Sliced {
    bool on = false, sidesOnly = false;
    float corners = 1;
};
bool ReadValue(const Value& from, Sliced& to);

struct Fill {  // the visible fraction; sliced pictures get shorter and keep their ends
    FillFrom from = FillFrom::Left;
    float amount = 1;
};

// Marks a component that loads its node's picture itself, so preparing the template skips that picture.
class PictureLoader {};

class PictureComponent : public Drawable {
public:
    struct Fields {
        Picture picture;  // null: a solid `color`, or nothing if that is white
        Color color;      // tint
        PictureFit fit = PictureFit::Inside;
        Sliced sliced;
        Fill fill;
        float grey = 0;              // 0 to 1
        std::optional<float> shine;  // position of the shine band, 0 to 1
        float shineStrength = 1;
        bool hit = true;           // false: touches pass through
        std::optional<int> order;  // copied to the node's `pictureOrder` on enable
        MaskUse mask = MaskUse::None;
    } fields;

    std::optional<Insets> border;  // overrides the picture's baked 9-slice borders
    bool replaced = false;         // another component of the node draws instead

    void SetPicture(const Picture& picture);  // also updates the layout of an auto-sized node
    void SetAlpha(float alpha) { fields.color.alpha = alpha; }

    void OnEnable() override;
    void Draw(DrawList& list, const Matrix& toScreen) override;
    void Prepare() override;
    std::optional<Size> ContentSize() override;

private:
    void DrawFilled(DrawList& list, const Matrix& toScreen, const Box& box);
    void DrawPicture(DrawList& list, const Matrix& toScreen, Box box);
};

class Image final : public PictureComponent {
public:
    bool CatchesTouch(Point at) override { return fields.hit && node->LocalBox().Contains(at); }
};
class Sprite final : public PictureComponent {};

// Clips pictures that set `mask` to this node's box, or to the ellipse in it.
class Mask final : public Component {
public:
    struct Fields {
        bool round = false;
    } fields;
    void OnEnable() override;
    void OnDisable() override;
};
