/*
 * Sends raw pointer and key events and checks what GameInput shows frame by frame. Events wait in
 * a queue until a frame takes them, and one frame takes at most one press or release per pointer.
 */
#include "engine/platform/input.h"

#include <fmt/core.h>

#include "support/touch_test.h"

namespace {

class Touches : public TouchTest {
protected:
    static std::string Now() {  // "id:phase" of each
        std::string text;
        for (const Touch& touch : GameInput().touches) text += fmt::format("{}:{} ", touch.id, int(touch.phase));
        return text;
    }
};

TEST_F(Touches, OnlyOneThingHappensToAPointerInAFrame) {
    Send(InputEvent::Press, {10, 20});  // two taps of one finger and the press of another, faster than a frame
    Send(InputEvent::Release, {10, 20});
    Send(InputEvent::Press, {30, 40}, 1);
    Send(InputEvent::Press, {10, 50});
    Send(InputEvent::Release, {10, 60});
    // Phase 0 is pressed, 2 held and 3 released. The second tap of pointer 0 has to wait for the
    // third frame and is listed behind pointer 1, because it is a new touch.
    for (const char* expected : {"0:0 1:0 ", "0:3 1:2 ", "1:2 0:0 ", "1:2 0:3 ", "1:2 "}) {
        RunFrames(1);
        EXPECT_EQ(Now(), expected);
    }
}

TEST_F(Touches, TrackPositionAndMovement) {
    Press({100, -200});
    EXPECT_EQ(GameInput().First()->position, (Point{1, -2}));
    Send(InputEvent::Move, {110, -200});
    Send(InputEvent::Move, {120, -230});
    RunFrames(1);
    EXPECT_EQ(GameInput().First()->position, (Point{1.2f, -2.3f}));
    // Both moves fall into one frame and add up: (10, 0) + (10, -30). Movement stays in screen
    // units, while positions are divided by 100.
    EXPECT_EQ(GameInput().First()->moved, (Point{20, -30}));
    RunFrames(1);
    EXPECT_EQ(GameInput().First()->phase, TouchPhase::Held);
    EXPECT_EQ(GameInput().First()->moved, Point());
}

TEST_F(Touches, WithoutMultiTouchOnlyOneFingerCounts) {
    SetMultiTouch(false);
    Press({0, 0});
    Press({50, 0}, 1);
    Press({50, 0}, RightButton);
    // The second finger is ignored, but the right button, with the id -2, still counts.
    EXPECT_EQ(Now(), "0:2 -2:0 ");
    Release({0, 0});
    MoveTo({60, 0}, 1);
    EXPECT_EQ(Now(), "-2:2 ");
    // First doesn't return the right button, although it is still held.
    EXPECT_FALSE(GameInput().First());
}

TEST_F(Touches, KeysLastOneFrame) {
    SendInput({.kind = InputEvent::Text, .text = "ab"});
    SendInput({.kind = InputEvent::Text, .text = "\b"});
    SendInput({InputEvent::Back});
    RunFrames(1);
    // Texts of one frame are joined in order, and a backspace stays in them as a character.
    EXPECT_EQ(GameInput().typed, "ab\b");
    EXPECT_TRUE(GameInput().back);
    RunFrames(1);
    EXPECT_EQ(GameInput().typed, "");
    EXPECT_FALSE(GameInput().back);
}

}  // namespace
