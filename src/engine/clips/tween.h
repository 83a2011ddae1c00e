// Tweens: animate a value over time.
//     Move(icon, {0, 300}, 0.4).Ease(Ease::OutBack).Then(this, &Reward::Landed);
// A tween starts in the next frame. It reads its start value when it begins, sets the exact end value and then calls
// back. It keeps running while its target is inactive, and ends without callbacks when the target is destroyed.
#pragma once
#include <vector>

#include "engine/base/delegate.h"
#include "engine/clips/ease.h"
#include "engine/scene/node.h"
#include "engine/scene/routine.h"

class TweenBody;

// Weak handle to a tween. Once the tween has ended, all calls do nothing.
class Tween {
public:
    static constexpr int Endless = -1;

    Tween() = default;
    explicit Tween(TweenBody* body);
    explicit operator bool() const;  // true until it ends or is killed

    Tween Ease(::Ease ease) const;  // default: out-quad; linear for a sequence, where it eases the whole
    Tween Delay(double seconds) const;
    Tween Loop(int times = Endless) const;  // restarts from the start value
    Tween Yoyo(int times = Endless) const;  // back and forth; each direction counts as one
    Tween Relative() const;                 // the end value is an offset from the start value
    template <class... A>
    Tween Then(A&&... callback) const {  // (this, &View::Landed), (this, closure) or (closure); may be repeated
        return AddThen(Action(std::forward<A>(callback)...));
    }
    template <class... A>
    Tween AtPoint(A&&... callback) const {  // paths only: called with each point's index when it is reached
        return SetAtPoint(Delegate<void(int)>(std::forward<A>(callback)...));
    }

    // Only for a Sequence(), which takes ownership of the step and sets its start time.
    Tween Append(Tween step) const;
    Tween Join(Tween step) const;  // starts together with the last added step
    Tween Insert(double seconds, Tween step) const;
    Tween AppendWait(double seconds) const;
    template <class... A>
    Tween AppendCall(A&&... callback) const {
        return Append(CallStep(Action(std::forward<A>(callback)...)));
    }
    template <class... A>
    Tween InsertCall(double seconds, A&&... callback) const {
        return Insert(seconds, CallStep(Action(std::forward<A>(callback)...)));
    }

    void Kill() const;    // stops where it is, without callbacks
    void Finish() const;  // jumps to the end and runs all callbacks
    // Suspends a coroutine until the tween ends or is killed.
    auto operator co_await() const {
        return Until([tween = *this] { return !tween; });
    }

private:
    Tween AddThen(Action callback) const;
    Tween SetAtPoint(Delegate<void(int)> callback) const;
    Tween CallStep(Action callback) const;
    Ref<TweenBody> _body;
};

Tween Move(Ref<Node> node, Point to, double seconds);  // its Position()
Tween MoveX(Ref<Node> node, float to, double seconds);
Tween MoveY(Ref<Node> node, float to, double seconds);
Tween MoveAt(Ref<Node> node, Point to, double seconds);  // relative to its anchor
Tween MoveWorld(Ref<Node> node, Point to, double seconds);
Tween MoveWorldX(Ref<Node> node, float to, double seconds);
Tween MoveWorldY(Ref<Node> node, float to, double seconds);
// A spline from the current position through all points, at even speed.
Tween MoveAlong(Ref<Node> node, std::vector<Point> points, double seconds);
Tween MoveWorldAlong(Ref<Node> node, std::vector<Point> points, double seconds);
// A cubic Bezier curve from the current position.
Tween MoveWorldCurve(Ref<Node> node, Point to, Point control1, Point control2, double seconds);
Tween Punch(Ref<Node> node, Point by, double seconds);  // out by this offset and back

Tween Scale(Ref<Node> node, Point to, double seconds);
Tween Scale(Ref<Node> node, float to, double seconds);
Tween ScaleY(Ref<Node> node, float to, double seconds);
Tween Rotate(Ref<Node> node, float degrees, double seconds);  // by the shortest arc
Tween Spin(Ref<Node> node, float degrees, double seconds);    // no wrapping: from 0, -600 is nearly two turns back
Tween Fade(Ref<Node> node, float alpha, double seconds);      // the node and its descendants

// Tweens any number: `step` gets each value, and finally exactly `to`.
Tween TweenValue(Ref<Object> owner, double from, double to, double seconds, Delegate<void(float)> step);
Tween Wait(Ref<Object> owner, double seconds);  // changes nothing
Tween Sequence(Ref<Object> owner);              // steps whose target was destroyed are skipped

void KillTweens(Ref<Object> target);  // also steps of sequences, which continue without them
void FinishTweens(Ref<Object> target);

#include "engine/clips/tween_property.h"  // Tint and Fade for pictures and texts
