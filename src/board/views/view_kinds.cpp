#include "board/views/view_kinds.h"

#include <array>

namespace {

using Classes = std::array<const ComponentClass*, size_t(BubbleType::ButtonBall) + 1>;

Classes& ClassesOf(bool isElement) {
    static Classes balls{}, elements{};
    return isElement ? elements : balls;
}

template <class T>
Ref<T> AddView(Node& node, BubbleType type, bool isElement) {
    const ComponentClass* own = ClassesOf(isElement).at(size_t(type));
    return static_cast<T*>(node.Add(own ? *own : ClassInfo<T>::info).Get());
}

}  // namespace

namespace ViewKinds {

void Register(BubbleType type, const ComponentClass& view, bool isElement) {
    ClassesOf(isElement).at(size_t(type)) = &view;
}

Ref<BallCtrl> AddBallCtrl(Node& node, BubbleType type) {
    return AddView<BallCtrl>(node, type, false);
}

Ref<ElementCtrl> AddElementCtrl(Node& node, BubbleType type) {
    return AddView<ElementCtrl>(node, type, true);
}

}  // namespace ViewKinds
