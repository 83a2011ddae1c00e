// Scroll view widget: scrolls its child "Viewport/Content", clipped to the viewport.
#pragma once
#include <array>

#include "engine/base/delegate.h"
#include "engine/scene/part.h"
#include "engine/ui/pointer.h"

enum class ScrollAxis { X, Y, Both };
inline std::array<std::string_view, 3> NamesOf(ScrollAxis) {
    return {"x", "y", "both"};
}

class Scroll : public Component, public DragRole {
public:
    struct Fields {
        ScrollAxis axis = ScrollAxis::Y;
    } fields;
    bool glides = true;         // inertia after release
    Listeners<Point> onScroll;  // gets the normalized position after any move, at most once a frame

    // 0 to 1 from the left and bottom. On an axis where the content fits, returns the content's pivot.
    Point NormalizedPosition() const;
    void SetNormalizedPosition(Point position);
    void Stop();
    Ref<Node> Content() const { return _content; }

    bool CatchesTouch(Point at) override { return node->LocalBox().Contains(at); }
    bool OnTouch(const PointerEvent&) override;
    bool WantsDrag(const PointerEvent& event) const override;  // along its axis
    void OnBeginDrag(const PointerEvent&) override;
    void OnDrag(const PointerEvent&) override;
    void OnEndDrag(const PointerEvent&) override;

    void OnCreate() override;
    void OnLateFrame() override;
    void OnDisable() override;

private:
    // The mouse wheel's up and down also moves a list that only scrolls sideways.
    bool IsWheelAcross(const PointerEvent& event) const;
    Box ContentBox() const;    // relative to the viewport's pivot; at least the viewport's size
    Point Overscroll() const;  // how far the content is beyond its scroll range
    void Shift(Point by);
    void Glide(float seconds);

    Part<Node> _viewport{this, "Viewport"}, _content{this, "Viewport/Content"};
    Point _speed;      // canvas units a second
    Point _dragDelta;  // dragged in this frame
    Box _notified;     // at the last onScroll
    bool _held = false;
};
