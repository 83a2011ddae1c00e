// The finger that shows what to do. Its tip is the node's place.
#pragma once
#include "engine/scene/part.h"

class GuideFingerCtrl final : public Component {
public:
    enum Kind { Taps, Aims };                          // Aims: from side to side
    void SetFingerPostion(Point position, Kind kind);  // in the world; it shows now
    void SetFingerLocalPostion(Point position);

private:
    Part<Node> _fingerRLTf{this, "Finger_RL"}, _fingerTipTf{this, "Finger_Tip"};
};
