// Touches and keys of the frame, as the game asks for them. They come from the window, or from a script that drives the
// program.
#pragma once
#include <string>
#include <vector>

#include "engine/base/geometry.h"

enum class TouchPhase { Began, Moved, Held, Ended, Cancelled };  // Cancelled: the system took it away

inline constexpr int RightButton = -2;

struct Touch {
    int id;  // fingers count from 0, and the left mouse button while it is held is the first
    TouchPhase phase;
    Point position;  // in the world, seen through the camera of the last picture
    Point moved;     // since the last frame, canvas units
    bool IsDown() const { return phase <= TouchPhase::Held; }
};

struct InputState {
    std::vector<Touch> touches;  // in the order of their coming; an ended one stays for the frame in which it ends
    bool back = false;           // the back key was released
    std::string typed;           // UTF-8; '\b' takes a letter away, '\n' ends the text
    // The finger that the game goes by when it wants one. None while nothing is pressed.
    const Touch* First() const;
    const Touch* Find(int id) const;
};
const InputState& GameInput();

// While it is off, only one finger counts at a time.
void SetMultiTouch(bool on);
// Whether letters are wanted: phones show their keyboard meanwhile.
void WantText(bool wanted);
bool IsTextWanted();

// --- For whoever feeds it

struct InputEvent {
    enum Kind { Press, Move, Release, Cancel, Back, Text } kind;
    int pointer = 0;
    Point pixel;  // from the upper left corner, y down
    std::string text;
};
// Counts from the next frame on. A pointer's press and its release never come in the same frame, however fast.
void SendInput(InputEvent event);
void ResetInput();  // nothing is pressed, nothing was sent
