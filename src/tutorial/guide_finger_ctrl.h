// The tutorial's pointing finger. The fingertip is at the node's position.
#pragma once
#include "engine/scene/part.h"

class GuideFingerCtrl final : public Component {
public:
    enum Kind { Taps, Aims };                          // Aims moves from side to side
    void SetFingerPostion(Point position, Kind kind);  // world position; also activates it
    void SetFingerLocalPostion(Point position);

private:
    Part<Node> _fingerRLTf{this, "Finger_RL"}, _fingerTipTf{this, "Finger_Tip"};
};
