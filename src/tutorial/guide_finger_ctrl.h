// The tutorial's pointing finger.
#pragma once
#include "engine/scene/part.h"

class GuideFingerCtrl final : public Component {
public:
    enum Kind { Taps, Aims };  // taps at the position, or moves to and fro with an aim line that begins there
    void SetFingerPostion(Point position, Kind kind);  // world position; also activates it
    void SetFingerLocalPostion(Point position);

private:
    Part<Node> _fingerRLTf{this, "Finger_RL"}, _fingerTipTf{this, "Finger_Tip"};
};
