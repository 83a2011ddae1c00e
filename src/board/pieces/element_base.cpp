#include "board/pieces/element_base.h"

#include "board/pieces/ball_base.h"

void ElementBase::SetElemConfig(const BallConfig& config) {
    _elemConfig = &config;
}

void ElementBase::WipeElement() {
    if (_mountBall) _mountBall->RemoveElement(*this);
}

FettersType ElementBase::Fetters() const {
    switch (GetElementType()) {
        case BubbleType::LineFetters:
            return FettersType::Normal;
        case BubbleType::EndFetters:
            return FettersType::End;
        case BubbleType::OneLock:
        case BubbleType::LineLock:
        case BubbleType::Angle60Lock:
        case BubbleType::Angle120Lock:
            return FettersType::Begin;
        default:
            return FettersType::None;
    }
}

ElementStack::ElementStack(const ElementStack& other) : vector() {
    for (const auto& element : other) push_back(element->Copy());
}
