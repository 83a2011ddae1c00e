// Pointer events (press, click, drag) and hit testing. A component receives events by also deriving from a role. An
// event bubbles up from the touched node to the first node with that role. Events come before the frame's OnStart and
// OnFrame.
#pragma once
#include "engine/scene/component.h"

struct PointerEvent {
    int id;            // of the touch (platform/input.h)
    Point position;    // in the world
    Point moved;       // canvas units since the last event; at drag start, the distance so far
    Ref<Node> target;  // the topmost node at `position`
};

class PressRole {  // each down is followed by one up: at the release, or as soon as the touch becomes a drag
public:
    virtual void OnPointerDown(const PointerEvent&) = 0;
    virtual void OnPointerUp(const PointerEvent&) {}
};
class ClickRole {  // pressed and released on the same node without a drag
public:
    virtual void OnPointerClick(const PointerEvent&) = 0;
};
class DragRole {  // starts past the drag threshold, cancels the click and ends with the touch
public:
    // Called when a touch begins. Return true to capture it, so that nothing is pressed or clicked.
    virtual bool OnTouch(const PointerEvent&) { return false; }
    // Called when a touch becomes a drag. Return false to offer it to the ancestors first.
    virtual bool WantsDrag(const PointerEvent&) const { return true; }
    virtual void OnBeginDrag(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent&) = 0;
    virtual void OnEndDrag(const PointerEvent&) {}
};
class EnterRole {  // a held touch entered the node or a descendant
public:
    virtual void OnPointerEnter(const PointerEvent&) = 0;
};

// Disable the scene's EventSystem to block all pointer events. Held presses are released without a click.
class EventSystem final : public Component {
public:
    void OnCreate() override;
    static Ref<EventSystem> Current();
    static bool TakesTouches();  // also true if the scene has no EventSystem; false while `alone` is set
    // Modal override: while set, only this subtree gets touches, even if the EventSystem is disabled.
    static inline Ref<Node> alone;
};

// Hit test: the topmost node that catches a touch there, optionally only in the subtree `within`. Null if none does.
Ref<Node> TopmostAt(Point position, Ref<Node> within = nullptr);
// Whether a touch is over something that catches it, tap receivers of the world included.
bool IsOverUi(const struct Touch& touch);
