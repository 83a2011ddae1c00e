#include "engine/graphics/shapes.h"

#include <algorithm>
#include <array>

#include "engine/graphics/image.h"
#include "engine/scene/registered.h"

namespace {

const Registered<Clipping> clipping("Clip");
const Registered<Line> line("Line");
const Registered<Spotlights> spotlights("Spotlights");

}  // namespace

std::vector<Point> Line::WorldPoints() const {
    std::vector<Point> points;
    for (const Point& point : fields.points) points.push_back(Transform(node->ToWorld(), point) / WorldUnit);
    return points;
}

bool ReadValue(const Value& from, Spotlights::Light& to) {
    to = {{float(from[0].Real()), float(from[1].Real())}, float(from[2].Real())};
    return from.Size() == 3;
}

void Spotlights::ReplaceImage(bool replace) {
    if (const Ref<Image> image = node->Get<Image>()) image->replaced = replace;
}

void Spotlights::Draw(DrawList& list, const Matrix& toScreen) {
    const Box box = node->LocalBox();
    std::array<Circle, DrawList::MaxHoles> holes;
    const size_t count = std::min(fields.lights.size(), holes.size());
    for (size_t i = 0; i < count; i++) holes[i] = {box.Middle() + fields.lights[i].middle, fields.lights[i].radius};
    const Ref<Image> image = node->Get<Image>();
    const Color color = image ? fields.color * image->fields.color : fields.color;
    list.AddHoles(toScreen, box, color, {holes.data(), count});
}
