// What runs behind a Tween.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/clips/tween.h"

class TweenBody : public Object {
public:
    TweenBody(Ref<Object> target, double seconds, Ease ease);

    // Shows how things are so long after its start. Forward it may end and call back; back it calls nobody.
    void Go(double time);
    void GoBack(double time);
    double Length() const { return delay + passes * seconds; }
    void Finish();
    void Kill();
    // Kills or finishes what belongs to the target, also inside.
    virtual void KillFor(const Object* target);

    bool IsGone() const { return _gone; }
    bool HasEnded() const { return _ended; }
    const Ref<Object>& Target() const { return _target; }

    double started;  // game time
    int64_t frame;   // it was made in
    double seconds, delay = 0;
    int passes = 1;  // Tween::Endless
    Ease ease;
    bool yoyo = false, relative = false;
    bool isStep = false;  // of a sequence
    std::string name;
    Listeners<> then;

protected:
    virtual void Begin() {}                  // time to read start values
    virtual void Show(double progress) = 0;  // eased: may lie below 0 and beyond 1
    virtual void Rewind() {}                 // it begins again
    static bool GoesBack;                    // nobody is called meanwhile

private:
    Ref<Object> _target;
    int64_t _pass = 0;
    bool _begun = false, _ended = false, _gone = false;
};

// Takes over what `new` made; it runs from the next frame on.
Tween StartTween(TweenBody* body);
// It no longer runs by itself; whoever takes it frees it. None when somebody else has it.
TweenBody* TakeTween(TweenBody* body);
