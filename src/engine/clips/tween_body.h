// Base class of tween implementations; Tween is the public handle.
#pragma once
#include "engine/clips/tween.h"

class TweenBody : public Object {
public:
    TweenBody(Ref<Object> target, double seconds, Ease ease);

    // Seek to `time` seconds after the start. Go may end the tween and run callbacks; GoBack runs no end callbacks.
    void Go(double time);
    void GoBack(double time);
    double Length() const { return delay + passes * seconds; }
    void Finish();
    void Kill();
    // Kills the tween if it has this target; a sequence also checks its steps.
    virtual void KillFor(const Object* target);

    bool IsGone() const { return _gone; }
    bool HasEnded() const { return _ended; }
    const Ref<Object>& Target() const { return _target; }

    double started;  // game time
    int64_t frame;   // in which it was created
    double seconds, delay = 0;
    int passes = 1;  // or Tween::Endless
    Ease ease;
    bool yoyo = false, relative = false;
    bool isStep = false;  // of a sequence
    Listeners<> then;

protected:
    virtual void Begin() {}                  // reads start values, after the delay
    virtual void Show(double progress) = 0;  // eased, so it may be below 0 or above 1
    virtual void Rewind() {}                 // before each repeat of a loop
    static bool GoesBack;                    // true during GoBack, to suppress callbacks

private:
    Ref<Object> _target;
    int64_t _pass = 0;
    bool _begun = false, _ended = false, _gone = false;
};

// Takes ownership of a body created with `new`. It runs from the next frame on.
Tween StartTween(TweenBody* body);
// Removes it from the scheduler and passes ownership to the caller. Null if a sequence already owns it.
TweenBody* TakeTween(TweenBody* body);
