#include "board/views/view_kinds.h"

#include <map>

ViewKinds::Kind& ViewKinds::OfBall(BubbleType type) {
    static std::map<BubbleType, Kind> kinds;
    return kinds.try_emplace(type, &ClassInfo<BallCtrl>::info, BallSound).first->second;
}

ViewKinds::Kind& ViewKinds::OfElement(BubbleType type) {
    static std::map<BubbleType, Kind> kinds;
    return kinds.try_emplace(type, &ClassInfo<ElementCtrl>::info, "").first->second;
}
