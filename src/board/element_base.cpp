#include "board/element_base.h"

#include "board/ball_base.h"

void ElementBase::SetElemConfig(const BallConfig& config) {
    _elemConfig = &config;
}

void ElementBase::WipeElement() {
    _wipeFlag = true;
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

std::unique_ptr<ElementBase> ElementBase::Copy(BallBase* ball) const {
    auto copy = _copy(*this);
    copy->_mountBall = ball;
    return copy;
}
