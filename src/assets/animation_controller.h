// Completion callbacks and event forwarding for animation clips.
#pragma once
#include <string>

#include "engine/base/delegate.h"
#include "engine/scene/component.h"

class Clips;
struct Clip;

// Needs `Clips` on the same node.
class AnimationController final : public Component {
public:
    // Calls back once, a frame after the clip ends. Replaces any pending callback.
    void Play(const std::string& clipName, Action callback);
    void AnimationFinished();  // clip event: ends the wait, also before the clip ends

    // Not called by the game
    void Play(Action callback);         // plays the default clip of `Clips`
    void AddEndEvent(Action callback);  // calls back a frame after the clip that enabling `Clips` plays
    // Index of the first event with this name, or -1.
    static int FindClipEvent(const Clip* clip, std::string_view name);

private:
    Ref<Clips> Watch(const std::string* clipName, Action callback);
    void OnClipEnd(const std::string& clipName);
    Routine Complete(double seconds);

    std::string _clipName;
    Action _onCompleted;
    RoutineHandle _completion;
};

// Forwards the text of "OnEvent" clip events from the ClipPlayer on the same node.
class AnimatorEvent final : public Component {
public:
    Listeners<const std::string&> OnCallback;
    void OnEvent(const std::string& text) { OnCallback(text); }
};
