// Touch and key input of the current frame. Events come from the window or from the script driver.
#pragma once
#include <string>
#include <vector>

#include "engine/base/geometry.h"

enum class TouchPhase { Began, Moved, Held, Ended, Cancelled };  // Cancelled: interrupted by the system

inline constexpr int RightButton = -2;

struct Touch {
    int id;  // fingers count from 0; the left mouse button is 0
    TouchPhase phase;
    Point position;  // world units, through the camera as it was last drawn
    Point moved;     // since the last frame, canvas units
    bool IsDown() const { return phase <= TouchPhase::Held; }
};

struct InputState {
    std::vector<Touch> touches;  // oldest first; a touch stays for the frame in which it ends
    bool back = false;           // the back key was released
    std::string typed;           // UTF-8; '\b' is backspace, '\n' is Enter
    // The oldest touch that isn't the right mouse button, or null.
    const Touch* First() const;
    const Touch* Find(int id) const;
    // A finger or the left mouse button went down, or was released, in this frame.
    bool HasPressed() const { return HasFinger(TouchPhase::Began); }
    bool HasReleased() const { return HasFinger(TouchPhase::Ended); }

private:
    bool HasFinger(TouchPhase phase) const;
};
const InputState& GameInput();

// While it is off, only one finger counts at a time.
void SetMultiTouch(bool on);
// Turns text input on or off; phones show their keyboard while it is on.
void WantText(bool wanted);
bool IsTextWanted();

// --- For input sources

struct InputEvent {
    enum Kind { Press, Move, Release, Cancel, Back, Text } kind;
    int pointer = 0;
    Point pixel;  // from the upper left corner, y down
    std::string text;
};
// Queues an event for the next frame. A pointer's press and release never arrive in the same frame.
void SendInput(InputEvent event);
void ResetInput();  // clears all touches and queued events
