// Node lookup by path, and visibility, for scripts.
#include <algorithm>

#include "driver.h"
#include "engine/scene/camera.h"
#include "engine/scene/world.h"
#include "engine/text/text.h"

namespace {

constexpr std::string_view Clone = "(Clone)";

// The path without its last part; nothing if that part isn't the node's name.
std::optional<std::string_view> Without(std::string_view path, std::string_view name) {
    // Tries the name as it stands, then without its ending: for a node "Row(Clone)", both
    // "List/Row(Clone)" and "List/Row" leave "List".
    for (const std::string_view own :
         {name, name.ends_with(Clone) ? name.substr(0, name.size() - Clone.size()) : name}) {
        // A node named just "(Clone)" is cut to an empty name, which every path ends with.
        if (own.empty() || !path.ends_with(own)) continue;
        path.remove_suffix(own.size());
        if (path.empty()) return path;
        // The slash keeps "BigShop" from matching a node "Shop". An empty path returned above
        // means that it is used up, no value means no match, and Matches depends on the
        // difference.
        if (path.ends_with('/')) return path.substr(0, path.size() - 1);
        return {};
    }
    return {};
}

// Climbs from the node through its parents, taking one name off the end of the path each time. It
// succeeds once the path is used up, so "Shop/Close" also fits "Canvas/Shop/Close", but no level
// in between may be left out.
bool Matches(const Node* node, std::string_view path) {
    for (; node; node = node->Parent()) {
        const auto rest = Without(path, node->Name());
        if (!rest) return false;
        if (rest->empty()) return true;
        path = *rest;
    }
    return false;
}

void Search(Node& node, std::string_view path, Ref<Node>& found) {
    for (Node* child = node.FirstChild(); child; child = child->Next()) {
        // An inactive node never replaces an active one; otherwise the later match wins. If the
        // matches are active, inactive and active, the third is found.
        if (Matches(child, path) && (!found || child->IsActive() || !found->IsActive())) found = child;
        Search(*child, path, found);
    }
}

// Rotation can put any corner outermost, so all four are transformed and the box spans their
// extremes.
Box ScreenBox(const Node& node) {  // in pixels
    const Box box = node.LocalBox();
    const Matrix matrix = Multiply(CameraMatrix(), node.ToWorld());
    Point low = {1e9f, 1e9f}, high = {-1e9f, -1e9f};
    for (const Point corner :
         {Point{box.x, box.y}, {box.Right(), box.y}, {box.x, box.Top()}, {box.Right(), box.Top()}}) {
        const Point at = Transform(matrix, corner);
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void Describe(const Node& node, int depth, std::string& text) {
    const Point at = node.At();
    const Size size = node.GetSize();
    text += fmt::format("{:{}}{}{} [{:.0f}, {:.0f}]", "", depth * 2, node.IsOn() ? "" : "- ", node.Name(), at.x, at.y);
    if (size != Size()) text += fmt::format(" {:.0f} x {:.0f}", size.width, size.height);
    if (node.Alpha() < 1) text += fmt::format(" alpha {:.2f}", node.Alpha());
    for (Component* c = node.FirstComponent(); c; c = c->Next()) {
        if (!c->Class().name.empty()) text += fmt::format(" {}{}", c->Class().name, c->IsEnabled() ? "" : " (off)");
    }
    if (const Ref<Text> words = node.Get<Text>()) text += fmt::format(" \"{}\"", words->Words());
    text += '\n';
    for (Node* child = node.FirstChild(); child; child = child->Next()) Describe(*child, depth + 1, text);
}

}  // namespace

// Both searches share `found`, so an active node of the scene replaces a resident one, while an
// inactive one does so only if the resident one is inactive too.
Ref<Node> FindNode(std::string_view path) {
    if (path.starts_with('/')) path.remove_prefix(1);
    Ref<Node> found;
    for (const Ref<Node>& root : {World::Resident(), World::Scene()}) Search(*root, path, found);
    return found;
}

Ref<Node> NeedNode(const std::string& path) {
    const Ref<Node> node = FindNode(path);
    if (!node) Fail("there is no {}", path);
    return node;
}

// Returns "" for a visible node, otherwise the first cause met on the way from the node up to its
// root.
std::string WhyHidden(const Node& node) {
    for (const Node* above = &node; above; above = above->Parent()) {
        const std::string who = above == &node ? "it" : above->Path();
        if (!above->IsOn()) return who + " is switched off";
        if (above->Alpha() < 0.01f) return who + " has faded out";
        // The absolute value lets a mirrored node, with a scale of -1, count as visible.
        if (std::abs(above->Scale().x) < 0.01f || std::abs(above->Scale().y) < 0.01f) return who + " is scaled to zero";
    }
    if (!node.IsActive()) return "it isn't in the scene";
    const Box box = ScreenBox(node);
    const Size screen = World::ScreenPixels();
    const bool isEmpty = box.width <= 0 && box.height <= 0;  // a container, whose children may be anywhere
    // Any overlap is enough: on a screen 1080 wide, a box that starts at 1079 is inside and one at
    // 1080 is not.
    const bool isInside = box.Right() > 0 && box.x < screen.width && box.Top() > 0 && box.y < screen.height;
    return isEmpty || isInside ? "" : "it is outside of the screen";
}

std::string TextOf(const Node& node) {
    const Ref<Text> text = node.GetBelow<Text>();
    return text ? text->Words() : "";
}

std::string DescribeTree(const Node& top) {
    std::string text;
    Describe(top, 0, text);
    return text;
}
