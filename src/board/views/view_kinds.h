// Registry of each ball and element kind's view class and removal sound ("" for none). A view registers itself in its
// own file; other kinds get the base class and the usual sound:
//     const BallView<NebulaBallCtrl> Nebula(BubbleType::NebulaBall, "game_ball_cryastals");
#pragma once
#include "board/pieces/ball_types.h"
#include "board/views/ball_ctrl.h"
#include "board/views/element_ctrl.h"

namespace ViewKinds {

struct Kind {
    const ComponentClass* view;
    const char* sound;
};
constexpr const char* BallSound = "game_wipe_bubble";

Kind& OfBall(BubbleType type);
Kind& OfElement(BubbleType type);

}  // namespace ViewKinds

template <class T = BallCtrl>
struct BallView {
    explicit BallView(BubbleType type, const char* sound = ViewKinds::BallSound) {
        ViewKinds::OfBall(type) = {&ClassInfo<T>::info, sound};
    }
};
template <class T = ElementCtrl>
struct ElementView {
    explicit ElementView(BubbleType type, const char* sound = "") {
        ViewKinds::OfElement(type) = {&ClassInfo<T>::info, sound};
    }
};
