/*
 * Places the tutorial's finger and switches it on, either in world space with a chosen look or in
 * its parent's space with the look unchanged.
 */
#include "tutorial/guide_finger_ctrl.h"

#include "engine/scene/registered.h"

namespace {
const Registered<GuideFingerCtrl> GuideFingerCtrlClass("GuideFingerCtrl");
}

void GuideFingerCtrl::SetFingerPostion(Point position, Kind kind) {
    _fingerRLTf->SetOn(kind == Aims);
    _fingerTipTf->SetOn(kind == Taps);
    node->SetWorldPosition(position);
    node->SetOn(true);
}

void GuideFingerCtrl::SetFingerLocalPostion(Point position) {
    node->SetPosition(position);
    node->SetOn(true);
}
