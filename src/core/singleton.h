// The managers that exist once. Scene components don't use this: they publish a static Ref of their own.
#pragma once
#include <atomic>
#include <mutex>

#include "engine/base/object.h"

namespace singletons {

std::recursive_mutex& Guard();  // a manager's constructor may ask for another manager
void Remember(void (*free)());

}  // namespace singletons

// Destroys all of them, the newest first: a test or a new start of the driver begins from nothing.
void FreeSingletons();

// Usage: class LevelConfMgr : public Singleton<LevelConfMgr> { ... };
template <class T, class Base = Object>
class Singleton : public Base {
public:
    // Made when somebody first asks for it.
    static T& Instance() {
        if (T* made = _instance.load(std::memory_order_acquire)) return *made;
        const std::lock_guard lock(singletons::Guard());
        if (!_instance) {
            _instance = new T();
            singletons::Remember(Free);
        }
        return *_instance;
    }
    // Destroys it; the next Instance is a new one.
    static void Free() { delete _instance.exchange(nullptr); }

protected:
    using Base::Base;
    Singleton() = default;

private:
    static inline std::atomic<T*> _instance;
};
