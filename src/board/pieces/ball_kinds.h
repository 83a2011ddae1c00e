// Factory for ball and element models. A kind registers itself in its own file, once for every type it serves:
//     const BallKind<StoneBall> stone(BubbleType::Stone);
//     const ElementKind<IceShellElem> ice(BubbleType::IceShell);
#pragma once
#include <memory>

#include "board/pieces/ball_base.h"

class BallKinds {
public:
    static std::unique_ptr<BallBase> MakeBall(BubbleType type);        // null for an unregistered type
    static std::unique_ptr<ElementBase> MakeElement(BubbleType type);  // a plain ElementBase for an unregistered type

    template <class T>
    static std::unique_ptr<BallBase> New() {
        auto ball = std::make_unique<T>();
        ball->_copy = [](const BallBase& from) -> std::unique_ptr<BallBase> {
            return std::make_unique<T>(static_cast<const T&>(from));
        };
        return ball;
    }
    template <class T>
    static std::unique_ptr<ElementBase> NewElement() {
        auto element = std::make_unique<T>();
        element->_copy = [](const ElementBase& from) -> std::unique_ptr<ElementBase> {
            return std::make_unique<T>(static_cast<const T&>(from));
        };
        return element;
    }

    using BallMaker = std::unique_ptr<BallBase> (*)();
    using ElementMaker = std::unique_ptr<ElementBase> (*)();
    static void Register(BubbleType type, BallMaker maker);
    static void Register(BubbleType type, ElementMaker maker);
};

template <class T>
struct BallKind {
    explicit BallKind(BubbleType type) { BallKinds::Register(type, &BallKinds::New<T>); }
};
template <class T>
struct ElementKind {
    explicit ElementKind(BubbleType type) { BallKinds::Register(type, &BallKinds::NewElement<T>); }
};
