// Lazy singleton base for managers. Scene components don't use it: they have a static Ref of their own.
#pragma once
#include <atomic>
#include <mutex>

#include "engine/base/object.h"

namespace singletons {

std::recursive_mutex& Mutex();  // recursive: a constructor may use another singleton
void Register(void (*free)());

}  // namespace singletons

// Destroys all singletons, newest first, so that a test or a driver restart begins from a clean state.
void FreeSingletons();

// Usage: class LevelConfMgr : public Singleton<LevelConfMgr> { ... };
template <class T, class Base = Object>
class Singleton : public Base {
public:
    // Created on first use. Thread-safe.
    static T& Instance() {
        if (T* instance = _instance.load(std::memory_order_acquire)) return *instance;
        const std::lock_guard lock(singletons::Mutex());
        if (!_instance) {
            _instance = new T();
            singletons::Register(Free);
        }
        return *_instance;
    }
    // Destroys the instance; the next Instance() creates a new one.
    static void Free() { delete _instance.exchange(nullptr); }

protected:
    using Base::Base;
    Singleton() = default;

private:
    static inline std::atomic<T*> _instance;
};
