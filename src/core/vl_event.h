// Thread-safe listener list (copy-on-write) that ignores duplicates.
#pragma once
#include <atomic>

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
        const auto list = _action.load();
        return callback && std::ranges::find(*list, callback) != list->end();
    }
    bool IsEmpty() const { return _action.load()->empty(); }

    // Calls a snapshot of the list, so a callback may change or destroy the event.
    void Run(A... values) const {
        const auto list = _action.load();
        for (const Callback& callback : *list) Guarded([&] { callback(values...); });
    }

private:
    using List = std::vector<Callback>;
    void Swap(const auto& change) {
        std::shared_ptr<const List> before = _action.load();
        std::shared_ptr<List> after;
        do {
            after = std::make_shared<List>(*before);
            std::erase_if(*after, [](const Callback& known) { return !known; });  // their owners were destroyed
            change(*after);
        } while (!_action.compare_exchange_weak(before, after));
    }
    std::atomic<std::shared_ptr<const List>> _action = std::make_shared<const List>();
};
