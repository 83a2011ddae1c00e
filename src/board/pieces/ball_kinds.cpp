#include "board/pieces/ball_kinds.h"

#include <array>

namespace {

struct Makers {
    std::array<BallKinds::BallMaker, 64> balls{};
    std::array<BallKinds::ElementMaker, 64> elements{};
};
Makers& Known() {  // kinds register during static initialisation, in any order
    static Makers makers;
    return makers;
}

}  // namespace

void BallKinds::Register(BubbleType type, BallMaker maker) {
    Known().balls.at(size_t(type)) = maker;
}
void BallKinds::Register(BubbleType type, ElementMaker maker) {
    Known().elements.at(size_t(type)) = maker;
}

std::unique_ptr<BallBase> BallKinds::MakeBall(BubbleType type) {
    const BallMaker maker = size_t(type) < Known().balls.size() ? Known().balls[size_t(type)] : nullptr;
    return maker ? maker() : nullptr;
}

std::unique_ptr<ElementBase> BallKinds::MakeElement(BubbleType type) {
    const ElementMaker maker = size_t(type) < Known().elements.size() ? Known().elements[size_t(type)] : nullptr;
    return maker ? maker() : NewElement<ElementBase>();
}
