#include "engine/scene/field_types.h"

#include <optional>
#include <utility>

#include "engine/data/enum_names.h"

namespace {

template <class Pair>
bool ReadPair(const Value& from, Pair& to) {
    auto& [first, second] = to;
    if (from.IsNumber()) {
        first = second = float(from.Real());
        return true;
    }
    if (from.Size() != 2 || !from[0].IsNumber() || !from[1].IsNumber()) return false;
    first = float(from[0].Real());
    second = float(from[1].Real());
    return true;
}

}  // namespace

bool ReadValue(const Value& from, Point& to) {
    return ReadPair(from, to);
}

bool ReadValue(const Value& from, Size& to) {
    return ReadPair(from, to);
}

bool ReadValue(const Value& from, Insets& to) {
    if (from.IsNumber()) {
        to.left = to.top = to.right = to.bottom = float(from.Real());
        return true;
    }
    if (from.Size() != 4) return false;
    to = {float(from[0].Real()), float(from[1].Real()), float(from[2].Real()), float(from[3].Real())};
    return true;
}

bool ReadValue(const Value& from, Color& to) {
    const std::optional<Color> color = ParseColor(from.Text());
    if (color) to = *color;
    return color.has_value();
}

bool ReadValue(const Value& from, Align& to) {
    static constexpr std::pair<std::string_view, Align> Names[] = {
        {"left", Align::Start}, {"top", Align::Start},  {"start", Align::Start}, {"center", Align::Middle},
        {"right", Align::End},  {"bottom", Align::End}, {"end", Align::End}};
    return ReadEnum(from, to, Names);
}

Ref<Node> FindFrom(Node& node, std::string_view path) {
    Node* from = &node;
    while (path == ".." || path.starts_with("../")) {
        from = from->Parent();
        if (!from) return nullptr;
        path.remove_prefix(path.size() == 2 ? 2 : 3);
    }
    return path.empty() ? Ref<Node>(from) : from->Find(path);
}

Ref<Node> TemplateScope::Find(const Value& path) {
    return path.IsText() && Current ? FindFrom(*Current, path.Text()) : nullptr;
}
