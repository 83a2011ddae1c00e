// Base of objects with weak handles. A `Ref<T>` is null once its object is destroyed. Main thread only.
#pragma once
#include <cstdint>
#include <exception>
#include <type_traits>
#include <vector>

class Object {
public:
    Object();
    Object(const Object&) : Object() {}  // a copy has its own identity
    Object& operator=(const Object&) { return *this; }
    virtual ~Object();

protected:
    void Forget();  // makes every Ref to it null, ahead of the destructor

private:
    template <class T>
    friend class Ref;
    struct Slot {
        Object* object;
        uint32_t generation;
    };
    static Slot NullSlot;
    static Slot* Slots;  // slot 0 stands for null
    static uint32_t TakeSlot(Object* object);

    uint32_t _slot;
};

// The engine's only exception: a null Ref was dereferenced. While `StopAtDeadReference` is set (the default in
// development builds) the program aborts instead.
struct DeadReference : std::exception {
    const char* what() const noexcept override { return "use of an object that has gone"; }
};
extern bool StopAtDeadReference;
[[noreturn]] void UseOfDeadObject();
void LogDeadReference();

// Calls a hook or callback of the game. A DeadReference is logged and ends only that call.
template <class F>
void Guarded(F&& call) {
    try {
        call();
    } catch (const DeadReference&) {
        LogDeadReference();
    }
}

template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) {
        if (!object) return;
        _slot = static_cast<const Object*>(object)->_slot;
        const Object::Slot& slot = Object::Slots[_slot];
        if (slot.object) {
            _generation = slot.generation;
        } else {
            _slot = 0;  // destroyed, but not yet freed
        }
    }
    template <class Other>
    requires std::is_convertible_v<Other*, T*> Ref(const Ref<Other>& other)
        : _slot(other._slot), _generation(other._generation) {}

    // Null once the object is destroyed. `->` and `*` raise DeadReference instead.
    T* Get() const {
        const Object::Slot& slot = Object::Slots[_slot];
        return slot.generation == _generation ? static_cast<T*>(slot.object) : nullptr;
    }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (T* object = Get()) return *object;
        UseOfDeadObject();
    }
    explicit operator bool() const { return Get() != nullptr; }
    template <class Other>
    bool operator==(const Ref<Other>& other) const {
        return static_cast<const Object*>(Get()) == static_cast<const Object*>(other.Get());
    }
    bool operator==(std::nullptr_t) const { return !Get(); }

private:
    template <class Other>
    friend class Ref;
    uint32_t _slot = 0, _generation = 0;
};
