#include <algorithm>

#include "engine/base/log.h"
#include "engine/clips/tween_body.h"
#include "engine/time/clocks.h"

namespace {

class WaitBody : public TweenBody {
public:
    using TweenBody::TweenBody;

private:
    void Show(double) override {}
};

class SequenceBody : public TweenBody {
public:
    explicit SequenceBody(Ref<Object> owner) : TweenBody(owner, 0, Ease::Linear) {}

    void Add(double start, TweenBody* step) {
        if (step->passes == Tween::Endless) {
            LogError("a step of a sequence can't go on for ever; it runs once");
            step->passes = 1;
        }
        step->isStep = true;
        _last = start;
        seconds = std::max(seconds, start + step->Length());
        const auto later = std::ranges::find_if(_steps, [start](const Step& other) { return other.start > start; });
        _steps.insert(later, {start, std::unique_ptr<TweenBody>(step)});
    }
    double Last() const { return _last; }  // start time of the last added step

    void KillFor(const Object* target) override {
        TweenBody::KillFor(target);
        if (IsGone()) return;
        for (size_t i = 0; i < _steps.size(); i++) _steps[i].body->KillFor(target);
    }

private:
    struct Step {
        double start;
        std::unique_ptr<TweenBody> body;
    };

    void Show(double progress) override {
        const double to = std::clamp(progress, 0., 1.) * seconds;
        if (to < _at) {
            GoBackTo(to);
            return;
        }
        _at = to;
        // By index, since callbacks may append steps.
        for (size_t i = 0; i < _steps.size() && _steps[i].start <= to + TimeEpsilon; i++) {
            TweenBody& step = *_steps[i].body;
            if (!step.IsGone() && !step.HasEnded()) step.Go(to - _steps[i].start);
            if (IsGone()) return;
        }
    }
    void Rewind() override {
        _at = 0;
        for (size_t i = _steps.size(); i-- > 0;) {  // includes callbacks at time 0, which GoBackTo(0) would skip
            if (!_steps[i].body->IsGone()) _steps[i].body->GoBack(0);
        }
    }
    void GoBackTo(double to) {
        _at = to;
        for (size_t i = _steps.size(); i-- > 0;) {
            const Step& step = _steps[i];
            if (!step.body->IsGone() && step.start + step.body->Length() > to) step.body->GoBack(to - step.start);
        }
    }

    std::vector<Step> _steps;  // by their start
    double _at = 0, _last = 0;
};

}  // namespace

Tween Wait(Ref<Object> owner, double seconds) {
    return StartTween(new WaitBody(owner, seconds, Ease::Linear));
}

Tween Sequence(Ref<Object> owner) {
    return StartTween(new SequenceBody(owner));
}

Tween Tween::Insert(double seconds, Tween step) const {
    auto* sequence = dynamic_cast<SequenceBody*>(_body.Get());
    TweenBody* body = step._body.Get();
    if (sequence && body && body != sequence && TakeTween(body)) sequence->Add(seconds, body);
    return *this;
}

Tween Tween::Append(Tween step) const {
    const TweenBody* body = _body.Get();
    return body ? Insert(body->seconds, step) : *this;
}

Tween Tween::Join(Tween step) const {
    const auto* sequence = dynamic_cast<SequenceBody*>(_body.Get());
    return sequence ? Insert(sequence->Last(), step) : *this;
}

Tween Tween::AppendWait(double seconds) const {
    const TweenBody* body = _body.Get();
    return body ? Append(Wait(body->Target(), seconds)) : *this;
}

Tween Tween::CallStep(Action callback) const {
    const TweenBody* body = _body.Get();
    return body ? Wait(body->Target(), 0).AddThen(std::move(callback)) : Tween();
}
