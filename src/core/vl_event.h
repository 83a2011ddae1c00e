// Thread-safe listener list (copy-on-write) that ignores duplicates.
#pragma once
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

#include "engine/base/delegate.h"

template <class... A>
class VLEvent {
public:
    using Callback = Delegate<void(A...)>;

    void AddListener(const Callback& callback) {
        if (callback && !Contains(callback)) Swap([&](List& list) { list.push_back(callback); });
    }
    void RemoveListener(const Callback& callback) {
        if (Contains(callback)) Swap([&](List& list) { std::erase(list, callback); });
    }
    bool Contains(const Callback& callback) const {
        const auto list = Listeners();
        return callback && std::ranges::find(*list, callback) != list->end();
    }
    bool IsEmpty() const { return Listeners()->empty(); }

    // Calls a snapshot of the list, so a callback may change or destroy the event.
    void Run(A... values) const {
        const auto list = Listeners();
        for (const Callback& callback : *list) Guarded([&] { callback(values...); });
    }

private:
    using List = std::vector<Callback>;
    std::shared_ptr<const List> Listeners() const {
        const std::lock_guard lock(_guard);
        return _listeners;
    }
    void Swap(const auto& change) {
        std::shared_ptr<const List> before;  // destroyed after the lock, as what a callback holds may use the event
        const std::lock_guard lock(_guard);
        const auto after = std::make_shared<List>(*_listeners);
        std::erase_if(*after, [](const Callback& known) { return !known; });  // their owners were destroyed
        change(*after);
        before = std::exchange(_listeners, after);
    }
    mutable std::mutex _guard;
    std::shared_ptr<const List> _listeners = std::make_shared<const List>();
};
