#include "engine/io/thread_pool.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

#include "engine/scene/world.h"

namespace {

class Workers {
public:
    static Workers& Get() {
        static Workers workers;
        return workers;
    }

    void Add(std::function<void()> work, Action done, Priority urgency) {
        const size_t place = Keep(std::move(done));
        const std::lock_guard lock(_guard);
        if (_threads.empty()) Start();
        (urgency == Priority::Soon ? _soon : _idle).push_back({std::move(work), place});
        _open++;
        _wake.notify_one();
    }
    void Post(std::function<void()> call) {
        const std::lock_guard lock(_guard);
        _posts.push_back(std::move(call));
    }
    void CallBack() {
        std::vector<size_t> ended;
        std::vector<std::function<void()>> posts;
        {
            const std::lock_guard lock(_guard);
            ended.swap(_ended);
            posts.swap(_posts);
        }
        for (size_t place : ended) {
            const Action done = std::exchange(_callbacks[place], {});
            _free.push_back(place);
            if (done) Guarded([&] { done(); });
        }
        for (const auto& post : posts) Guarded([&] { post(); });
    }
    void Finish() {
        do {
            std::unique_lock lock(_guard);
            _rest.wait(lock, [this] { return _open == 0; });
            lock.unlock();
            CallBack();
        } while (IsBusy());
    }
    bool inStep = false;

private:
    struct Task {
        std::function<void()> work;
        size_t place;
    };

    ~Workers() {
        {
            const std::lock_guard lock(_guard);
            _stop = true;
        }
        _wake.notify_all();
        for (std::thread& thread : _threads) thread.join();
    }
    size_t Keep(Action done) {  // callbacks hold references, which belong to the main thread
        if (_free.empty()) {
            _callbacks.push_back(std::move(done));
            return _callbacks.size() - 1;
        }
        const size_t place = _free.back();
        _free.pop_back();
        _callbacks[place] = std::move(done);
        return place;
    }
    void Start() {
        const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 5u) - 1;
        for (unsigned i = 0; i < count; i++) _threads.emplace_back([this] { Work(); });
    }
    void Work() {
        std::unique_lock lock(_guard);
        while (true) {
            _wake.wait(lock, [this] { return _stop || !_soon.empty() || !_idle.empty(); });
            if (_stop) return;
            auto& queue = _soon.empty() ? _idle : _soon;
            const Task task = std::move(queue.front());
            queue.pop_front();
            lock.unlock();
            task.work();
            lock.lock();
            _ended.push_back(task.place);
            if (--_open == 0) _rest.notify_all();
        }
    }
    bool IsBusy() {
        const std::lock_guard lock(_guard);
        return _open > 0 || !_ended.empty();
    }

    std::mutex _guard;  // for all but the callbacks
    std::condition_variable _wake, _rest;
    std::deque<Task> _soon, _idle;
    std::vector<size_t> _ended;
    std::vector<std::function<void()>> _posts;
    size_t _open = 0;
    bool _stop = false;
    std::vector<std::thread> _threads;
    std::vector<Action> _callbacks;
    std::vector<size_t> _free;
};

const FrameStep CallBack(FramePhase::Loads, [] {
    Workers& workers = Workers::Get();
    if (workers.inStep) {
        workers.Finish();
    } else {
        workers.CallBack();
    }
});

}  // namespace

void RunInBackground(std::function<void()> work, Action done, Priority urgency) {
    Workers::Get().Add(std::move(work), std::move(done), urgency);
}

void PostToMain(std::function<void()> call) {
    Workers::Get().Post(std::move(call));
}

void FinishBackground() {
    Workers::Get().Finish();
}

void SetBackgroundLockstep(bool inStep) {
    Workers::Get().inStep = inStep;
}
