// Pinch to zoom: two fingers scale the node.
#include "engine/platform/input.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"

namespace {

class TouchScale final : public Component {
public:
    void OnFrame() override {
        const std::vector<Touch>& touches = GameInput().touches;
        if (touches.size() < 2) return;
        const float pixelsPerUnit = 100 * World::ScreenPixels().width / World::ScreenSize().width;
        const float distance = Length(touches[0].position - touches[1].position) * pixelsPerUnit;
        if (touches[1].phase == TouchPhase::Began) _distance = distance;
        if (std::abs(distance - _distance) < 3) return;
        const float offset = (distance - std::exchange(_distance, distance)) / 100;
        const Point scale = node->Scale() + Point{offset, offset};
        if (scale.x > 0.3f && scale.x < 1.5f) node->SetScale(scale);
    }

private:
    float _distance = 0;  // pixels
};
const Registered<TouchScale> TouchScaleClass("TouchScale");

}  // namespace
