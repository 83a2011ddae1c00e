#include "assets/animation_controller.h"

#include <utility>

#include "engine/base/log.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"

namespace {

const Registered<AnimationController> Controller("AnimationController");
const Registered<AnimatorEvent> Relay("AnimatorEvent");
const Operation<AnimationController> Finished("AnimationFinished", &AnimationController::AnimationFinished);
const Operation<AnimatorEvent> Event("OnEvent", &AnimatorEvent::OnEvent);

constexpr double Grace = 0.2;  // seconds after which a clip that was stopped counts as ended

}  // namespace

void AnimationController::Play(const std::string& clipName, Action callback) {
    if (const Ref<Clips> clips = Watch(&clipName, std::move(callback))) clips->Play(clipName);
}

void AnimationController::Play(Action callback) {
    if (const Ref<Clips> clips = Watch(nullptr, std::move(callback))) clips->Play();
}

void AnimationController::AddEndEvent(Action callback) {
    if (const Ref<Clips> clips = Watch(nullptr, std::move(callback))) clips->SetEnabled(true);
}

int AnimationController::FindClipEvent(const Clip* clip, std::string_view name) {
    if (!clip) return -1;
    const auto found = std::ranges::find(clip->events, name, &Clip::Event::operation);
    return found == clip->events.end() ? -1 : int(found - clip->events.begin());
}

// Starts waiting for the clip's end; a null `clipName` means the default clip. Logs an error and returns null if the
// clip can't be played.
Ref<Clips> AnimationController::Watch(const std::string* clipName, Action callback) {
    const Ref<Clips> clips = node->Get<Clips>();
    const Clip* clip = clips ? clips->Find(clipName ? *clipName : clips->fields.play) : nullptr;
    if (!clip) {
        LogError("PlayAndEvent {} but not {}!", clipName ? *clipName : "", clips ? "Clip" : "Animation");
        return nullptr;
    }
    clips->ended.AddOnce({this, &AnimationController::OnClipEnd});
    _onCompleted = std::move(callback);
    _clipName = clipName ? *clipName : clips->fields.play;
    _completion.End();
    _completion = Run(Complete(clip->length + Grace));
    return clips;
}

void AnimationController::OnClipEnd(const std::string& clipName) {
    if (clipName == _clipName) AnimationFinished();
}

void AnimationController::AnimationFinished() {
    _completion.End();
    _completion = Run(Complete(0));
}

Routine AnimationController::Complete(double seconds) {
    if (seconds > 0) co_await Seconds(seconds);
    co_await NextFrame();
    std::exchange(_onCompleted, {})();
}
