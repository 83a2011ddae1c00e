// Coroutines for game flow. Each is owned by the component that starts it with `Run`:
//     Routine Reward::Show() {
//         co_await Seconds(0.5);
//         co_await Fly();
//     }
// A wait ends in the next frame at the earliest, except FrameEnd(). When a coroutine is cancelled, the code after its
// current wait never runs and its locals are destroyed, so callbacks must not keep references to them (see signal.h).
#pragma once
#include <coroutine>
#include <functional>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/object.h"

class Component;

// The scheduler's state of one coroutine. It lives in the coroutine's frame.
class RoutineBody : public Object {
public:
    void End();

protected:
    std::coroutine_handle<> _frame;

private:
    friend class Component;
    friend class RoutineHandle;
    friend class Routine;
    friend struct RoutineWait;
    friend class RoutineScheduler;
    friend class NestedWait;
    void Resume();
    void Finish();

    Component* _owner = nullptr;
    RoutineBody *_next = nullptr, *_previous = nullptr;  // of the same owner
    Ref<RoutineBody> _nested;                            // the coroutine it awaits, which is cancelled with it
    std::vector<Ref<RoutineBody>> _joiners;              // coroutines waiting for this one to end
    bool (*_check)(void*) = nullptr;                     // returns true when the wait is over
    void* _checked = nullptr;
    bool _running = false, _ended = false;
};

// Weak handle to a coroutine: false once that has ended. `co_await` waits for the end, `End` cancels it.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(RoutineBody* body) : _body(body) {}
    explicit operator bool() const { return bool(_body); }
    void End() {
        if (RoutineBody* body = _body.Get()) body->End();
    }
    auto operator co_await() const;

private:
    Ref<RoutineBody> _body;
};

namespace routines {

// g++ 12 destroys lambdas and brace-made structs twice when they are temporaries of a statement with co_await.
template <class T>
concept Callable = requires {
    &T::operator();
};
template <class T>
inline constexpr bool IsStdFunction = false;
template <class S>
inline constexpr bool IsStdFunction<std::function<S>> = true;
template <class A, class T = std::remove_cvref_t<A>>
concept SafeParameter =
    std::is_trivially_destructible_v<T> || !(IsStdFunction<T> || Callable<T> || std::is_aggregate_v<T>);

}  // namespace routines

class [[nodiscard]] Routine {
public:
    struct promise_type : RoutineBody {
        promise_type() = default;
        template <class... A>
        promise_type(const A&...) {
            static_assert((routines::SafeParameter<A> && ...), "pass a named object, or give the type a constructor");
        }
        Routine get_return_object() {
            _frame = std::coroutine_handle<promise_type>::from_promise(*this);
            return Routine(this);
        }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception();
    };
    Routine(Routine&& other) noexcept : _body(std::exchange(other._body, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(_body, other._body);
        return *this;
    }
    ~Routine() {
        if (_body) _body->_frame.destroy();  // it was never started
    }
    // Awaiting a Routine starts it on the same component. Cancelling the outer one cancels the inner one too.
    auto operator co_await() &&;

private:
    friend class Component;
    friend class NestedWait;
    explicit Routine(promise_type* body) : _body(body) {}
    promise_type* _body;
};

struct RoutineWait {
    enum Kind { Frame, Time, FrameEnd, PhysicsStep } kind = Frame;
    double seconds = 0;
    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<Routine::promise_type> frame) const { Begin(frame.promise()); }
    void await_resume() const {}
    void Begin(RoutineBody& body) const;
    static void BeginCheck(RoutineBody& body, bool (*check)(void*), void* checked);
    static void BeginJoin(RoutineBody& body, Ref<RoutineBody> other);
};

inline RoutineWait NextFrame() {
    return {};
}
inline RoutineWait Seconds(double seconds) {  // of game time
    return {RoutineWait::Time, seconds};
}
inline RoutineWait FrameEnd() {
    return {RoutineWait::FrameEnd};
}
inline RoutineWait PhysicsStep() {
    return {RoutineWait::PhysicsStep};
}

// The condition is polled once a frame, starting with the next. Captures must be trivially destructible ([this], [&],
// numbers).
template <class F>
class ConditionWait {
    static_assert(std::is_trivially_destructible_v<F>, "capture [&] or plain things only");

public:
    explicit ConditionWait(F condition) : _condition(condition) {}
    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<Routine::promise_type> frame) {
        RoutineWait::BeginCheck(
            frame.promise(), [](void* self) { return bool((*static_cast<F*>(self))()); }, &_condition);
    }
    void await_resume() const {}

private:
    F _condition;
};
template <class F>
ConditionWait<F> Until(F condition) {
    return ConditionWait<F>(condition);
}

class JoinWait {
public:
    explicit JoinWait(Ref<RoutineBody> other) : _other(other) {}
    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<Routine::promise_type> frame) {
        RoutineWait::BeginJoin(frame.promise(), _other);
    }
    void await_resume() const {}

private:
    Ref<RoutineBody> _other;
};
inline auto RoutineHandle::operator co_await() const {
    return JoinWait(_body);
}

class NestedWait {
public:
    explicit NestedWait(Routine routine) : _routine(std::move(routine)) {}
    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<Routine::promise_type> frame);
    void await_resume() const {}

private:
    Routine _routine;
};
inline auto Routine::operator co_await() && {
    return NestedWait(std::move(*this));
}

// Called by the frame loop.
namespace routines {
void ResumeDue();  // all waits except PhysicsStep and FrameEnd
void ResumeAfterPhysics();
void ResumeAtFrameEnd();
void Clear();
}  // namespace routines
