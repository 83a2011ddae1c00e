// Pictures on nodes: Image in the interface, Sprite in the world. Both can do the same.
#pragma once
#include <array>
#include <string_view>

#include "engine/graphics/drawable.h"
#include "engine/graphics/picture.h"

enum class PictureFit { Inside, Cover, Stretch };          // Inside and Cover keep its shape
enum class FillFrom { Left, Right, Top, Bottom, Circle };  // Circle: clockwise from the top
enum class MaskUse { None, Inside, Outside };              // of all live masks together
inline std::array<std::string_view, 3> NamesOf(PictureFit) {
    return {"inside", "cover", "stretch"};
}
inline std::array<std::string_view, 5> NamesOf(FillFrom) {
    return {"left", "right", "top", "bottom", "circle"};
}
inline std::array<std::string_view, 3> NamesOf(MaskUse) {
    return {"none", "inside", "outside"};
}

// Stretched between its borders. In templates true, a factor for the corners, or "x": only sideways.
struct Sliced {
    bool on = false, sidesOnly = false;
    float corners = 1;
};
bool ReadValue(const Value& from, Sliced& to);

struct Fill {  // how much of it shows; sliced ones get shorter and keep their ends
    FillFrom from = FillFrom::Left;
    float amount = 1;
};

// Role of a component that loads the picture of its node itself, so that preparing the template doesn't.
class PictureLoader {};

class PictureComponent : public Drawable {
public:
    struct Fields {
        Picture picture;  // none: a plain area of `color`, or nothing where that is white
        Color color;      // multiplied
        PictureFit fit = PictureFit::Inside;
        Sliced sliced;
        Fill fill;
        float grey = 0;              // 0 to 1
        std::optional<float> shine;  // place of a light band across it, 0 to 1
        float shineStrength = 1;
        bool additive = false;
        bool hit = true;           // false: touches pass
        std::optional<int> order;  // becomes the node's `pictureOrder` when it is switched on
        MaskUse mask = MaskUse::None;
    } fields;

    std::optional<Insets> border;  // in place of the borders that its picture was baked with
    bool replaced = false;         // another component of the node draws in its place

    void SetPicture(const Picture& picture);  // also when the node's size hangs on it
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

// Pictures with a `mask` are cut by its node's box, or by the ellipse in it.
class Mask final : public Component {
public:
    struct Fields {
        bool round = false;
    } fields;
    void OnEnable() override;
    void OnDisable() override;
};
