// Drop shadow of the node's Image or Text, fading with its opacity group. List it before them in the template.
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"

namespace {

class MyShadow final : public Drawable {
public:
    struct Fields {
        Color color = {0, 0, 0, 0.5f};
        Point distance = {1, -1};
    } fields;

    void Draw(DrawList& list, const Matrix& toScreen) override {
        const Matrix shifted = Multiply(toScreen, TransformMatrix(fields.distance));
        DrawCopy<PictureComponent>(list, shifted);
        DrawCopy<Text>(list, shifted);
    }

private:
    template <class Graphic>
    void DrawCopy(DrawList& list, const Matrix& toScreen) const {
        const Ref<Graphic> graphic = node->Get<Graphic>();
        if (!graphic || !graphic->IsLive()) return;
        const auto own = std::exchange(graphic->fields.color, ShadowColor());
        graphic->Draw(list, toScreen);
        graphic->fields.color = own;
    }
    Color ShadowColor() const {
        const Node* group = node;
        while (group && !group->fades && group->Alpha() >= 1) group = group->Parent();
        Color color = fields.color;
        if (group) color.alpha *= (color.alpha < 1 ? 0.8f : 1) * group->Alpha();
        return color;
    }
};
const Registered<MyShadow> MyShadowClass("MyShadow");

}  // namespace
