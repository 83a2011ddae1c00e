// Changes over time that read like a sentence:
//     Move(icon, {0, 300}, 0.4).Ease(Ease::OutBack).Then(this, &Reward::Landed);
// A tween goes on from the next frame. It reads its start value when it begins, sets the exact end value and then calls
// back. It belongs to its target: it goes on while that is inactive, and ends without a call when that is destroyed.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/delegate.h"
#include "engine/clips/ease.h"
#include "engine/scene/node.h"
#include "engine/scene/routine.h"

class TweenBody;

// Safe to keep and to use at any time: once the tween has ended it does nothing.
class Tween {
public:
    static constexpr int Endless = -1;

    Tween() = default;
    explicit Tween(TweenBody* body);
    explicit operator bool() const;  // whether its end is still to come

    Tween Ease(::Ease ease) const;  // out-quad where nothing is said; of a sequence: over the whole of it, else linear
    Tween Delay(double seconds) const;
    Tween Loop(int times = Endless) const;  // each time from its start value
    Tween Yoyo(int times = Endless) const;  // there and back; each way counts
    Tween Relative() const;                 // the end value counts from the start value
    Tween Name(std::string name) const;     // for KillTweens
    template <class... A>
    Tween Then(A&&... callback) const {  // (this, &View::Landed), (this, closure) or (closure); all of them are called
        return AddThen(Action(std::forward<A>(callback)...));
    }
    template <class... A>
    Tween AtPoint(A&&... callback) const {  // of a path: called with the place of each point when it is reached
        return SetAtPoint(Delegate<void(int)>(std::forward<A>(callback)...));
    }

    // Only of a Sequence(). What is put in belongs to it, whatever its own start was.
    Tween Append(Tween step) const;
    Tween Join(Tween step) const;  // together with what was appended last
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

    void Kill() const;    // everything stays as it is, nobody is called
    void Finish() const;  // at once at its end, with all calls
    // Waits until it is over, whether it has ended or was killed.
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
Tween MoveAt(Ref<Node> node, Point to, double seconds);  // from its anchor
Tween MoveWorld(Ref<Node> node, Point to, double seconds);
Tween MoveWorldX(Ref<Node> node, float to, double seconds);
Tween MoveWorldY(Ref<Node> node, float to, double seconds);
// From where it stands through all points, at even speed.
Tween MoveAlong(Ref<Node> node, std::vector<Point> points, double seconds);
Tween MoveWorldAlong(Ref<Node> node, std::vector<Point> points, double seconds);
// One bend from where it stands: leaves towards the first control point and comes from the second.
Tween MoveWorldCurve(Ref<Node> node, Point to, Point control1, Point control2, double seconds);
Tween Punch(Ref<Node> node, Point by, double seconds);  // off by so much, and back

Tween Scale(Ref<Node> node, Point to, double seconds);
Tween Scale(Ref<Node> node, float to, double seconds);
Tween ScaleX(Ref<Node> node, float to, double seconds);
Tween ScaleY(Ref<Node> node, float to, double seconds);
Tween Rotate(Ref<Node> node, float degrees, double seconds);  // the short way
Tween Spin(Ref<Node> node, float degrees, double seconds);    // -600: back by nearly two turns, when it stands at 0
Tween Fade(Ref<Node> node, float alpha, double seconds);      // the branch

// Any number: `step` gets each value, at last exactly `to`.
Tween TweenValue(Ref<Object> owner, double from, double to, double seconds, Delegate<void(float)> step);
Tween Wait(Ref<Object> owner, double seconds);  // changes nothing
Tween Sequence(Ref<Object> owner);              // steps for things that have gone are passed over

void KillTweens(Ref<Object> target);  // in sequences too: they go on without these steps
void KillTweens(std::string_view name);
void FinishTweens(Ref<Object> target);

#include "engine/clips/tween_property.h"  // Tint and Fade for pictures and texts
