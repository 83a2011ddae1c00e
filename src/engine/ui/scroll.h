// Moves its child "Viewport/Content" behind the viewport's box.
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
    bool glides = true;         // goes on when the finger lets go
    Listeners<Point> onScroll;  // with the new place, at most once a frame, whoever moved it

    // From the left and from the bottom, 0 to 1. What fits has the place of its pivot.
    Point NormalizedPosition() const;
    void SetNormalizedPosition(Point place);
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
    Box ContentBox() const;  // around the viewport's pivot, at least as large as the viewport
    Point Beyond() const;    // how far the content has left its range
    void Shift(Point by);
    void Glide(float seconds);

    Part<Node> _viewport{this, "Viewport"}, _content{this, "Viewport/Content"};
    Point _speed;  // canvas units a second
    Point _way;    // dragged in this frame
    Box _told;     // what the handlers know
    bool _held = false;
};
