// Scene fixture with simulated touches. Positions are canvas units from the centre of a 1080 x 1920 screen.
#pragma once
#include "engine/platform/input.h"
#include "support/scene_test.h"

template <class Base>
class WithTouches : public Base {
protected:
    ~WithTouches() override { ResetInput(); }
    static void Send(InputEvent::Kind kind, Point at, int pointer = 0) {
        SendInput({kind, pointer, {540 + at.x, 960 - at.y}, {}});
    }
    // Each of these runs one frame; Tap runs two.
    static void Press(Point at, int pointer = 0) { SendNow(InputEvent::Press, at, pointer); }
    static void MoveTo(Point at, int pointer = 0) { SendNow(InputEvent::Move, at, pointer); }
    static void Release(Point at, int pointer = 0) { SendNow(InputEvent::Release, at, pointer); }
    static void Tap(Point at) {
        Press(at);
        Release(at);
    }
    Ref<Node> MakeBox(std::string name, Ref<Node> parent, Point at, Size size) {
        const Ref<Node> node = Node::Make(std::move(name), parent, at);
        node->SetSize(size);
        return node;
    }

private:
    static void SendNow(InputEvent::Kind kind, Point at, int pointer) {
        Send(kind, at, pointer);
        Base::RunFrames(1);
    }
};
using TouchTest = WithTouches<SceneTest>;
