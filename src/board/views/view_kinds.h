// Which class shows a kind of ball or element. A view class registers itself in its own file, others are shown by the
// base:
//     const BallView<WolfBallCtrl> wolf(BubbleType::WolfBall);
#pragma once
#include "board/ball_types.h"
#include "board/views/ball_ctrl.h"
#include "board/views/element_ctrl.h"

namespace ViewKinds {

void Register(BubbleType type, const ComponentClass& view, bool isElement);
Ref<BallCtrl> AddBallCtrl(Node& node, BubbleType type);
Ref<ElementCtrl> AddElementCtrl(Node& node, BubbleType type);

}  // namespace ViewKinds

template <class T>
struct BallView {
    explicit BallView(BubbleType type) { ViewKinds::Register(type, ClassInfo<T>::info, false); }
};
template <class T>
struct ElementView {
    explicit ElementView(BubbleType type) { ViewKinds::Register(type, ClassInfo<T>::info, true); }
};
