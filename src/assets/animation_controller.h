// Clips that tell when they have ended.
#pragma once
#include <string>

#include "engine/base/delegate.h"
#include "engine/scene/component.h"

class Clips;
struct Clip;

// Beside `Clips`.
class AnimationController final : public Component {
public:
    // Calls back once, a frame after the clip has ended. What was played before doesn't call back any more.
    void Play(const std::string& clipName, Action callback);
    void Play(Action callback);                                         // the clip that `Clips` plays at its activation
    void AddEndEvent(Action callback);                                  // the same, started by enabling `Clips`
    static int FindClipEvent(const Clip* clip, std::string_view name);  // the first event that calls it, or -1

private:
    Ref<Clips> Watch(const std::string* clipName, Action callback);
    void OnClipEnd(const std::string& clipName);
    Routine Complete(double seconds);

    std::string _clipName;
    Action _onCompleted;
    RoutineHandle _completion;
};

// Beside a player of clips: hands on what their events "OnEvent" say.
class AnimatorEvent final : public Component {
public:
    Listeners<const std::string&> OnCallback;
    void OnEvent(const std::string& text) { OnCallback(text); }
};
