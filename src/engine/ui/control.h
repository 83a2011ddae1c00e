// Base of pressable widgets: hit area, press animation and click.
#pragma once
#include "engine/base/delegate.h"
#include "engine/ui/pointer.h"

class Control : public Component, public PressRole, public ClickRole {
public:
    // False: ignores presses but still blocks touches. A disabled component lets them through.
    bool interactable = true;
    static inline Listeners<> anyPressed;  // for controls with a press animation; before their own listeners

    bool CatchesTouch(Point at) override;  // the node's box, enlarged to at least 96 x 96
    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;
    void OnPointerClick(const PointerEvent&) override;
    void OnDisable() override;
    bool ShowsPress(const PointerEvent& event) const;  // whether this touch triggers the press animation

protected:
    virtual void OnPressed() = 0;  // on a click
    virtual bool ShrinksOnPress() const { return true; }

private:
    Routine Scale(float factor, double seconds, bool springs);
    RoutineHandle _scaling;
    std::optional<Point> _rest;  // the original scale, while the press animation runs
    Point _shown;                // the last scale set here; if it differs, other code is scaling the node
    bool _isBlocked = false;     // PressFeedback::BlocksPress was true when this press began
};

// Replaces the press animation of the Control on the same node. Each Press is followed by one Release.
class PressFeedback : public Component, public PressRole {
public:
    virtual bool BlocksPress() const { return false; }
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent&) override;
    void OnDisable() override;

private:
    virtual void Press() = 0;
    virtual void Release() = 0;
    bool _isPressed = false;
};
