/*
 * Finds the nodes that a tap would reach now, and the point to tap. Targets walks both node trees,
 * and TargetOf drops a node that is blocked, hidden or covered at its middle. Nothing is kept
 * between calls, so the answers hold only until the scene changes.
 */
#include "targets.h"

#include <fmt/core.h>

#include "driver.h"
#include "engine/scene/camera.h"
#include "engine/scene/world.h"
#include "engine/ui/pointer.h"

namespace {

void Gather(const Node& node, std::vector<Target>& found) {
    // Leaves out everything below as well.
    if (!node.IsOn()) return;
    if (auto target = TargetOf(node)) found.push_back(std::move(*target));
    for (const Node* child = node.FirstChild(); child; child = child->Next()) Gather(*child, found);
}

}  // namespace

std::string Target::Line() const {
    return fmt::format("tap {} {} # {}", x, y, path);
}

Point CanvasPoint(Point world) {
    // One factor serves both axes: if 2160 pixels show 1080 canvas units, pixel 500 becomes 250.
    return ScreenFromWorld(world) * (World::ScreenSize().width / World::ScreenPixels().width);
}

std::optional<Target> TargetOf(const Node& node) {
    if (!node.Get<ClickRole>() && !node.Get<PressRole>()) return {};
    if (!EventSystem::TakesTouches() && !(EventSystem::alone && node.IsBelow(*EventSystem::alone))) return {};
    if (!WhyHidden(node).empty()) return {};
    const Point middle = Transform(node.ToWorld(), node.LocalBox().Middle()) / 100, at = CanvasPoint(middle);
    // WhyHidden accepts a node that is partly on the screen, but its middle may still lie outside.
    if (at.x < 0 || at.y < 0 || at.x >= World::ScreenSize().width || at.y >= World::ScreenSize().height) return {};
    const Ref<Node> hit = TopmostAt(middle, EventSystem::alone);
    if (!hit || !hit->IsBelow(node)) return {};
    return Target{node.Path(), int(at.x), int(at.y)};
}

std::vector<Target> Targets() {
    std::vector<Target> found;
    for (const Ref<Node>& root : {World::Resident(), World::Scene()}) Gather(*root, found);
    return found;
}
