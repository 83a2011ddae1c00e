#include "assets/animation_controller.h"

#include <utility>

#include "engine/base/log.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"

namespace {

const Registered<AnimationController> Controller("AnimationController");
const Registered<AnimatorEvent> Relay("AnimatorEvent");
const Operation<AnimatorEvent> Event("OnEvent", &AnimatorEvent::OnEvent);

constexpr double Grace = 0.2;  // seconds after which a clip that was stopped counts as ended

}  // namespace

void AnimationController::Play(const std::string& clipName, Action callback) {
    const Ref<Clips> clips = node->Get<Clips>();
    const Clip* clip = clips ? clips->Find(clipName) : nullptr;
    if (!clip) {
        LogError("PlayAndEvent {} but not {}!", clipName, clips ? "Clip" : "Animation");
        return;
    }
    clips->ended.AddOnce({this, &AnimationController::OnClipEnd});
    _onCompleted = std::move(callback);
    _clipName = clipName;
    _completion.End();
    _completion = Run(Complete(clip->length + Grace));
    clips->Play(clipName);
}

void AnimationController::OnClipEnd(const std::string& clipName) {
    if (clipName != _clipName) return;
    _completion.End();
    _completion = Run(Complete(0));
}

Routine AnimationController::Complete(double seconds) {
    if (seconds > 0) co_await Seconds(seconds);
    co_await NextFrame();
    std::exchange(_onCompleted, {})();
}
