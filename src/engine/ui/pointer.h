// What fingers do to nodes. A component takes part by deriving from a role beside Component; an event goes to the
// nearest node from the touched one upwards that has the role. All come before the frame's starts and OnFrame.
#pragma once
#include "engine/scene/component.h"

struct PointerEvent {
    int id;            // of the touch (platform/input.h)
    Point position;    // in the world
    Point moved;       // canvas units since the last call; when a drag begins, how far it has come already
    Ref<Node> target;  // the topmost node there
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
class DragRole {  // the finger moved noticeably; ends with the touch, and takes its click away
public:
    // A touch began that may become a drag. True: it is for this one alone, nobody is pressed.
    virtual bool OnTouch(const PointerEvent&) { return false; }
    // Asked when it becomes one. False: it is rather for the next one above, if there is one that wants it.
    virtual bool WantsDrag(const PointerEvent&) const { return true; }
    virtual void OnBeginDrag(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent&) = 0;
    virtual void OnEndDrag(const PointerEvent&) {}
};
class EnterRole {  // a pressed finger came onto the node or something below it
public:
    virtual void OnPointerEnter(const PointerEvent&) = 0;
};

// While the scene's one is disabled, no pointer event reaches anybody; what was pressed is let go without a click.
class EventSystem final : public Component {
public:
    void OnCreate() override;
    static Ref<EventSystem> Current();
    static bool TakesTouches();  // also without any in the scene
    // Lies over everything: as long as it is there, touches reach this branch alone, and it also while nobody else
    // would get any.
    static inline Ref<Node> alone;
};

// The topmost node that catches a touch there; with `within`, only of that branch. None: the touch is for the world.
Ref<Node> TopmostAt(Point position, Ref<Node> within = nullptr);
// Whether a touch is over something that catches it, tap receivers of the world included.
bool IsOverUi(const struct Touch& touch);
