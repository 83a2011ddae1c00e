#include "board/views/view_kinds.h"

#include <vector>

namespace {

constexpr size_t Types = size_t(BubbleType::ButtonBall) + 1;

}  // namespace

ViewKinds::Kind& ViewKinds::OfBall(BubbleType type) {
    static std::vector<Kind> kinds(Types, {&ClassInfo<BallCtrl>::info, BallSound});
    return kinds.at(size_t(type));
}

ViewKinds::Kind& ViewKinds::OfElement(BubbleType type) {
    static std::vector<Kind> kinds(Types, {&ClassInfo<ElementCtrl>::info, ""});
    return kinds.at(size_t(type));
}
