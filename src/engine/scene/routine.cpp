/*
 * Runs coroutines cooperatively. A wait files the coroutine in a frame queue, the timer heap or
 * another coroutine's list of joiners, and the frame loop resumes what is due; entries whose Ref
 * has become null are skipped. Component::Run links a body into its owner's list and runs it to
 * its first wait. Finish undoes that link, wakes the joiners, ends the nested coroutine and
 * destroys the frame.
 */
#include "engine/scene/routine.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/scene/component.h"
#include "engine/time/clocks.h"

namespace {

using Waiting = std::vector<Ref<RoutineBody>>;

struct Timed {
    double due;
    int64_t order, frame;
    Ref<RoutineBody> body;
    bool operator<(const Timed& other) const {  // the heap's top is the earliest
        // Equal due times resume in the order in which the waits began.
        return due != other.due ? due > other.due : order > other.order;
    }
};

// Entries from index `ready` on began to wait in this frame and aren't due yet.
struct FrameQueue {
    Waiting waiting;
    size_t ready = 0;
    int64_t frame = -1;
    void Add(Ref<RoutineBody> body) {
        // The first Add of a frame sets the boundary: with 3 entries already waiting, `ready`
        // becomes 3, and the new one at index 3 isn't due until the next frame.
        if (frame != GameTime().frame) {
            frame = GameTime().frame;
            ready = waiting.size();
        }
        waiting.push_back(body);
    }
    size_t Due() const { return frame == GameTime().frame ? ready : waiting.size(); }
};

FrameQueue NextFrames, Physics, FrameEnds;
std::vector<Timed> Timers;  // a heap
int64_t Order = 0;

}  // namespace

class RoutineScheduler {  // resumes coroutines that are due
public:
    static void Resume(FrameQueue& queue, size_t count) {
        // A resumed coroutine may append to this vector and reallocate it, so entries are read by
        // index and erased only after the loop.
        for (size_t i = 0; i < count; i++) {
            if (RoutineBody* body = queue.waiting[i].Get()) Continue(body, queue);
        }
        queue.waiting.erase(queue.waiting.begin(), queue.waiting.begin() + std::ptrdiff_t(count));
        // At the end of a frame `count` can exceed `ready`, for example 2 against 0; the min keeps
        // the unsigned value from wrapping.
        queue.ready -= std::min(queue.ready, count);
    }
    static void ResumeTimers() {
        const double now = GameTime().now + TimeEpsilon;
        static std::vector<Timed> deferred;  // began to wait in this frame
        while (!Timers.empty() && Timers.front().due <= now) {
            std::pop_heap(Timers.begin(), Timers.end());
            const Timed next = Timers.back();
            Timers.pop_back();
            if (next.frame == GameTime().frame) {
                // Pushed back at once, a wait of 0 seconds would return to the top and the loop
                // wouldn't end.
                deferred.push_back(next);
            } else if (RoutineBody* body = next.body.Get()) {
                body->Resume();
            }
        }
        for (const Timed& timed : deferred) {
            Timers.push_back(timed);
            std::push_heap(Timers.begin(), Timers.end());
        }
        deferred.clear();
    }

private:
    static void Continue(RoutineBody* body, FrameQueue& queue) {
        if (body->_check) {
            bool over = true;
            Guarded([&] { over = body->_check(body->_checked); });
            if (!over) {
                queue.Add(body);
                return;
            }
            body->_check = nullptr;
        }
        body->Resume();
    }
};

// Returning from here takes the coroutine to its final suspend point, so Resume finds it done and
// finishes it as usual.
void Routine::promise_type::unhandled_exception() {
    try {
        throw;
    } catch (const DeadReference&) {
        LogDeadReference();
    }  // any other exception is a bug and terminates the program
}

void RoutineBody::Resume() {
    _running = true;
    _frame.resume();
    _running = false;
    // End only sets the flag while the coroutine runs, since its frame can't be destroyed until it
    // has suspended. Finish deletes this object, so nothing may follow it.
    if (_ended || _frame.done()) Finish();
}

void RoutineBody::End() {
    if (_ended) return;
    _ended = true;
    if (!_running) {
        Finish();
        return;
    }
    Forget();  // it is running: it continues to its next wait and ends there
}

void RoutineBody::Finish() {
    _ended = true;
    Forget();
    if (_next) _next->_previous = _previous;
    if (_previous) {
        _previous->_next = _next;
    } else if (_owner && _owner->_routines == this) {
        _owner->_routines = _next;
    }
    // Joiners are queued, not resumed here, so they continue in the next frame and outside this
    // call.
    for (const Ref<RoutineBody>& joiner : _joiners) {
        if (joiner) NextFrames.Add(joiner);
    }
    if (RoutineBody* nested = _nested.Get()) nested->End();
    _frame.destroy();  // also destroys this object
}

RoutineHandle Component::Run(Routine routine) {
    // On refusal `routine` still holds the body, and its destructor destroys the unstarted frame.
    if (_gone || !node || !node->IsActive()) {
        LogWarning("{} on {} is inactive: its routine doesn't start", Class().name, node ? node->Path() : "nothing");
        return {};
    }
    RoutineBody* body = std::exchange(routine._body, nullptr);
    body->_owner = this;
    body->_next = _routines;
    if (_routines) _routines->_previous = body;
    _routines = body;
    // The first stretch may run to the end and destroy the body, so the result comes from this Ref
    // and not from `body`.
    const Ref<RoutineBody> handle = body;
    body->Resume();
    return RoutineHandle(handle.Get());
}

void Component::EndRoutines() {
    for (RoutineBody* body = _routines; body;) {
        if (body->_ended) {  // currently running; it unlinks itself at its next wait
            body = body->_next;
        } else {
            body->End();
            body = _routines;  // ending it may have ended others
        }
    }
}

void RoutineWait::Begin(RoutineBody& body) const {
    if (body._ended) return;
    switch (kind) {
        case Frame:
            NextFrames.Add(&body);
            break;
        case FrameEnd:
            FrameEnds.Add(&body);
            break;
        case PhysicsStep:
            Physics.Add(&body);
            break;
        case Time:
            Timers.push_back({GameTime().now + seconds, Order++, GameTime().frame, &body});
            std::push_heap(Timers.begin(), Timers.end());
            break;
    }
}

void RoutineWait::BeginCheck(RoutineBody& body, bool (*check)(void*), void* checked) {
    if (body._ended) return;
    body._check = check;
    body._checked = checked;
    NextFrames.Add(&body);
}

void RoutineWait::BeginJoin(RoutineBody& body, Ref<RoutineBody> other) {
    if (body._ended) return;
    if (RoutineBody* running = other.Get()) {
        running->_joiners.push_back(&body);
    } else {
        NextFrames.Add(&body);
    }
}

void NestedWait::await_suspend(std::coroutine_handle<Routine::promise_type> frame) {
    RoutineBody& outer = frame.promise();
    if (outer._ended) return;
    // Before Run returns, the inner coroutine may end the outer one and so destroy this awaiter.
    const Ref<RoutineBody> self = &outer;
    Component* owner = outer._owner;
    RoutineBody* inner = _routine._body;
    const Ref<RoutineBody> handle = inner;
    // Set before Run, so that an outer coroutine that is ended during the inner one's first
    // stretch still ends the inner one in Finish.
    outer._nested = handle;
    owner->Run(std::move(_routine));
    if (self) RoutineWait::BeginJoin(*self, handle);
}

namespace routines {

void ResumeDue() {
    RoutineScheduler::Resume(NextFrames, NextFrames.Due());
    RoutineScheduler::ResumeTimers();
}

void ResumeAfterPhysics() {
    RoutineScheduler::Resume(Physics, Physics.Due());
}

void ResumeAtFrameEnd() {
    // Takes even entries added in this frame, unlike the other queues. The count is fixed
    // beforehand, so a coroutine that waits for FrameEnd again isn't resumed twice in one call.
    RoutineScheduler::Resume(FrameEnds, FrameEnds.waiting.size());
}

void Clear() {
    for (FrameQueue* queue : {&NextFrames, &Physics, &FrameEnds}) *queue = {};
    Timers.clear();
}

}  // namespace routines
