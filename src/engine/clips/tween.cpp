#include "engine/clips/tween.h"

#include <algorithm>

#include "engine/clips/tween_body.h"
#include "engine/scene/world.h"
#include "engine/time/clocks.h"

namespace {

// Leaked on purpose, to avoid static destruction order problems with references to the bodies.
auto& Running = *new std::vector<TweenBody*>;

void RunTweens() {
    const double now = GameTime().now;
    const int64_t frame = GameTime().frame;
    const size_t count = Running.size();
    for (size_t i = 0; i < count; i++) {  // callbacks may add tweens
        TweenBody* body = Running[i];
        if (body && !body->IsGone() && body->frame != frame) Guarded([&] { body->Go(now - body->started); });
    }
    size_t kept = 0;
    for (TweenBody* body : Running) {
        if (body && body->IsGone()) {
            delete body;
        } else if (body) {
            Running[kept++] = body;
        }
    }
    Running.resize(kept);
}

const FrameStep TweensInFrame(FramePhase::Tweens, &RunTweens);

template <class F>
void ForEach(F&& act) {
    const size_t count = Running.size();
    for (size_t i = 0; i < count; i++) {
        if (Running[i] && !Running[i]->IsGone()) act(*Running[i]);
    }
}

}  // namespace

// --- TweenBody

bool TweenBody::GoesBack = false;

TweenBody::TweenBody(Ref<Object> target, double seconds, ::Ease ease)
    : started(GameTime().now), frame(GameTime().frame), seconds(std::max(0., seconds)), ease(ease), _target(&*target) {}

void TweenBody::Go(double time) {
    if (!_target) return Kill();
    time -= delay;
    if (time < -TimeEpsilon) return;
    if (!_begun) {
        _begun = true;
        Begin();
    }
    const int64_t pass = seconds > 0 ? int64_t((time + TimeEpsilon) / seconds) : 0;
    const bool ends = seconds <= 0 || (passes != Tween::Endless && pass >= passes);
    const int64_t shown = ends ? std::max(1, passes) - 1 : pass;
    while (_pass < shown) {
        Show(yoyo && _pass % 2 ? 0 : 1);
        if (_gone || !_target) return Kill();  // a callback may have destroyed the target
        _pass++;
        if (!yoyo) Rewind();
    }
    double progress = ends ? 1 : std::max(0., time / seconds - double(pass));
    if (yoyo && _pass % 2) progress = 1 - progress;
    Show(progress <= 0 || progress >= 1 ? progress : Eased(ease, progress));
    if (!ends || _gone) return;
    _ended = true;
    if (!isStep) Kill();
    then();
}

void TweenBody::GoBack(double time) {
    if (!_begun || !_target) return;
    const bool outer = std::exchange(GoesBack, true);
    time = std::max(0., time - delay);
    const int64_t pass = seconds > 0 ? std::min(int64_t(time / seconds), int64_t(passes) - 1) : 0;
    double progress = seconds > 0 ? std::min(1., time / seconds - double(pass)) : 0;
    if (yoyo && pass % 2) progress = 1 - progress;
    Show(progress <= 0 || progress >= 1 ? progress : Eased(ease, progress));
    _pass = pass;
    _ended = false;
    GoesBack = outer;
}

void TweenBody::Finish() {
    if (passes == Tween::Endless) passes = int(_pass) + 1;
    Go(Length());
}

void TweenBody::Kill() {
    _gone = true;
    Forget();
}

void TweenBody::KillFor(const Object* target) {
    if (_target.Get() == target) Kill();
}

Tween StartTween(TweenBody* body) {
    Running.push_back(body);
    return Tween(body);
}

TweenBody* TakeTween(TweenBody* body) {
    const auto place = std::find(Running.rbegin(), Running.rend(), body);
    if (place == Running.rend()) return nullptr;  // already part of a sequence
    *place = nullptr;
    return body;
}

// --- The handle

Tween::Tween(TweenBody* body) : _body(body) {}

Tween::operator bool() const {
    return bool(_body);
}

Tween Tween::Ease(::Ease ease) const {
    if (TweenBody* body = _body.Get()) body->ease = ease;
    return *this;
}

Tween Tween::Delay(double seconds) const {
    if (TweenBody* body = _body.Get()) body->delay = seconds;
    return *this;
}

Tween Tween::Loop(int times) const {
    if (TweenBody* body = _body.Get()) body->passes = times;
    return *this;
}

Tween Tween::Yoyo(int times) const {
    if (TweenBody* body = _body.Get()) body->yoyo = true;
    return Loop(times);
}

Tween Tween::Relative() const {
    if (TweenBody* body = _body.Get()) body->relative = true;
    return *this;
}

Tween Tween::AddThen(Action callback) const {
    if (TweenBody* body = _body.Get()) body->then.Add(std::move(callback));
    return *this;
}

void Tween::Kill() const {
    if (TweenBody* body = _body.Get()) body->Kill();
}

void Tween::Finish() const {
    if (TweenBody* body = _body.Get()) body->Finish();
}

void KillTweens(Ref<Object> target) {
    const Object* object = target.Get();
    if (object) ForEach([&](TweenBody& body) { body.KillFor(object); });
}

void FinishTweens(Ref<Object> target) {
    const Object* object = target.Get();
    if (!object) return;
    ForEach([&](TweenBody& body) {
        if (body.Target().Get() == object) body.Finish();
    });
}
