#include "engine/platform/input.h"

#include <algorithm>

#include "engine/scene/camera.h"
#include "engine/scene/world.h"

namespace {

InputState State;
std::vector<Point> TouchPixels;  // screen position of each touch
std::vector<InputEvent> Waiting;
bool MultiTouch = true, TextWanted = false;

size_t TouchIndex(int id) {
    const auto found = std::ranges::find(State.touches, id, &Touch::id);
    return size_t(found - State.touches.begin());
}

bool IsIgnored(int id) {  // a second finger while multi-touch is off
    return !MultiTouch && id >= 0 && std::ranges::any_of(State.touches, [&](const Touch& t) { return t.id >= 0; });
}

// Returns false if the event must wait for the next frame: a press or a release needs a frame of its own.
bool Apply(const InputEvent& event) {
    if (event.kind == InputEvent::Back) {
        State.back = true;
        return true;
    }
    if (event.kind == InputEvent::Text) {
        State.typed += event.text;
        return true;
    }
    const size_t index = TouchIndex(event.pointer);
    if (index == State.touches.size()) {
        if (event.kind != InputEvent::Press || IsIgnored(event.pointer)) return true;
        State.touches.push_back({event.pointer, TouchPhase::Began, {}, {}});
        TouchPixels.push_back(event.pixel);
        return true;
    }
    Touch& touch = State.touches[index];
    if (touch.phase != TouchPhase::Held && touch.phase != TouchPhase::Moved) return false;
    if (event.kind == InputEvent::Press) return true;  // already pressed
    const float unit = 1 / ScaleOf(CameraMatrix());
    touch.moved += Point{event.pixel.x - TouchPixels[index].x, TouchPixels[index].y - event.pixel.y} * unit;
    TouchPixels[index] = event.pixel;
    touch.phase = event.kind == InputEvent::Move      ? TouchPhase::Moved
                  : event.kind == InputEvent::Release ? TouchPhase::Ended
                                                      : TouchPhase::Cancelled;
    return true;
}

void TakeInput() {
    State.back = false;
    State.typed.clear();
    for (size_t i = State.touches.size(); i-- > 0;) {
        State.touches[i].moved = {};
        if (State.touches[i].IsDown()) {
            State.touches[i].phase = TouchPhase::Held;
        } else {
            State.touches.erase(State.touches.begin() + long(i));
            TouchPixels.erase(TouchPixels.begin() + long(i));
        }
    }
    size_t kept = 0;
    for (size_t i = 0; i < Waiting.size(); i++) {
        const int pointer = Waiting[i].pointer;
        const bool isBehind = Waiting[i].kind <= InputEvent::Cancel &&
                              std::any_of(Waiting.begin(), Waiting.begin() + long(kept),
                                          [&](const InputEvent& other) { return other.pointer == pointer; });
        if (isBehind || !Apply(Waiting[i])) std::swap(Waiting[kept++], Waiting[i]);
    }
    Waiting.resize(kept);
    for (size_t i = 0; i < TouchPixels.size(); i++) State.touches[i].position = WorldFromScreen(TouchPixels[i]);
}
const FrameStep Taking(FramePhase::Window, TakeInput);

}  // namespace

const Touch* InputState::First() const {
    for (const Touch& touch : touches) {
        if (touch.id >= 0) return &touch;
    }
    return nullptr;
}

const Touch* InputState::Find(int id) const {
    const auto found = std::ranges::find(touches, id, &Touch::id);
    return found == touches.end() ? nullptr : &*found;
}

bool InputState::HasFinger(TouchPhase phase) const {
    return std::ranges::any_of(touches, [phase](const Touch& t) { return t.id >= 0 && t.phase == phase; });
}

const InputState& GameInput() {
    return State;
}

void SetMultiTouch(bool on) {
    MultiTouch = on;
}

void WantText(bool wanted) {
    TextWanted = wanted;
}

bool IsTextWanted() {
    return TextWanted;
}

void SendInput(InputEvent event) {
    Waiting.push_back(std::move(event));
}

void ResetInput() {
    State = {};
    TouchPixels.clear();
    Waiting.clear();
    MultiTouch = true;
    TextWanted = false;
}
