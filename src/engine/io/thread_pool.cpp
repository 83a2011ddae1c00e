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

class ThreadPool {
public:
    static ThreadPool& Get() {
        static ThreadPool pool;
        return pool;
    }

    void Add(std::function<void()> work, Action done, Priority priority) {
        const size_t slot = StoreCallback(std::move(done));
        const std::lock_guard lock(_guard);
        if (_threads.empty()) Start();
        (priority == Priority::Soon ? _soon : _idle).push_back({std::move(work), slot});
        _pending++;
        _wake.notify_one();
    }
    void Post(std::function<void()> call) {
        const std::lock_guard lock(_guard);
        _posts.push_back(std::move(call));
    }
    void DropPosts() {
        std::vector<std::function<void()>> dropped;  // freed after the lock: a closure may own anything
        const std::lock_guard lock(_guard);
        dropped.swap(_posts);
    }
    void CallBack() {
        std::vector<size_t> ended;
        std::vector<std::function<void()>> posts;
        {
            const std::lock_guard lock(_guard);
            ended.swap(_ended);
            posts.swap(_posts);
        }
        for (size_t slot : ended) {
            const Action done = std::exchange(_callbacks[slot], {});
            _free.push_back(slot);
            if (done) Guarded([&] { done(); });
        }
        for (const auto& post : posts) Guarded([&] { post(); });
    }
    void Finish() {
        do {
            std::unique_lock lock(_guard);
            _drained.wait(lock, [this] { return _pending == 0; });
            lock.unlock();
            CallBack();
        } while (IsBusy());
    }
    bool lockstep = false;

private:
    struct Task {
        std::function<void()> work;
        size_t slot;
    };

    ~ThreadPool() {
        {
            const std::lock_guard lock(_guard);
            _stop = true;
        }
        _wake.notify_all();
        for (std::thread& thread : _threads) thread.join();
    }
    size_t StoreCallback(Action done) {  // callbacks hold Refs, so they stay on the main thread
        if (_free.empty()) {
            _callbacks.push_back(std::move(done));
            return _callbacks.size() - 1;
        }
        const size_t slot = _free.back();
        _free.pop_back();
        _callbacks[slot] = std::move(done);
        return slot;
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
            // It is freed before the lock is released, and so before `done` runs: what the two share dies on the main
            // thread.
            const Task task = std::move(queue.front());
            queue.pop_front();
            lock.unlock();
            task.work();
            lock.lock();
            _ended.push_back(task.slot);
            if (--_pending == 0) _drained.notify_all();
        }
    }
    bool IsBusy() {
        const std::lock_guard lock(_guard);
        return _pending > 0 || !_ended.empty();
    }

    std::mutex _guard;  // guards everything but _callbacks and _free
    std::condition_variable _wake, _drained;
    std::deque<Task> _soon, _idle;
    std::vector<size_t> _ended;
    std::vector<std::function<void()>> _posts;
    size_t _pending = 0;
    bool _stop = false;
    std::vector<std::thread> _threads;
    std::vector<Action> _callbacks;
    std::vector<size_t> _free;
};

const FrameStep CallBack(FramePhase::Loads, [] {
    ThreadPool& pool = ThreadPool::Get();
    if (pool.lockstep) {
        pool.Finish();
    } else {
        pool.CallBack();
    }
});

}  // namespace

void RunInBackground(std::function<void()> work, Action done, Priority priority) {
    ThreadPool::Get().Add(std::move(work), std::move(done), priority);
}

void PostToMain(std::function<void()> call) {
    ThreadPool::Get().Post(std::move(call));
}

void FinishBackground() {
    ThreadPool::Get().Finish();
}

void DropPosts() {
    ThreadPool::Get().DropPosts();
}

void SetBackgroundLockstep(bool lockstep) {
    ThreadPool::Get().lockstep = lockstep;
}
