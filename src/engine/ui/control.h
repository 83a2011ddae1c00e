// What everything has that can be pressed: a target that a finger meets, the look of being pressed, a click.
#pragma once
#include "engine/base/delegate.h"
#include "engine/ui/pointer.h"

class Control : public Component, public PressRole, public ClickRole {
public:
    // Off: it can't be pressed, but neither can what lies behind it. A disabled one isn't there at all.
    bool interactable = true;
    static inline Listeners<> anyPressed;  // of those that look pressed under the finger; before their own handlers

    bool CatchesTouch(Point at) override;  // in the node's box, which counts as 96 x 96 at least
    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;
    void OnPointerClick(const PointerEvent&) override;
    void OnDisable() override;
    bool ShowsPress(const PointerEvent& event) const;  // whether this finger makes it look pressed

protected:
    virtual void OnPressed() = 0;                         // by a finger
    virtual bool ShrinksOnPress() const { return true; }  // gets smaller under the finger

private:
    Routine Scale(float factor, double seconds, bool springs);
    RoutineHandle _scaling;
    std::optional<Point> _rest;  // its scale, while it looks pressed or springs back
    Point _shown;                // what it was set to; if it is something else by now, somebody else scales it
    bool _isBlocked = false;     // this press began while its feedback allowed none
};

// Beside a control: shows a press in its own way. Each Press is followed by one Release.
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
