// Callbacks (`Delegate`) and listener lists (`Listeners`). A callback does nothing once its owner is destroyed.
#pragma once
#include <algorithm>
#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/object.h"

template <class Signature>
class Delegate;

// An object and one of its methods (equal if both match), or a closure (equal only to its own copies).
template <class R, class... A>
class Delegate<R(A...)> {
public:
    Delegate() = default;
    template <class T, class Base>
    requires std::is_base_of_v<Base, T> Delegate(T* target, R (Base::*method)(A...)) : _owner(target), _hasOwner(true) {
        using Method = R (T::*)(A...);
        const Method exact = method;
        static_assert(sizeof exact <= sizeof _method);
        std::memcpy(_method.data(), &exact, sizeof exact);
        _call = [](const Delegate& self, A... values) -> R {
            Method call;
            std::memcpy(&call, self._method.data(), sizeof call);
            return (static_cast<T*>(self._owner.Get())->*call)(std::forward<A>(values)...);
        };
    }
    template <class F>
    requires std::is_invocable_r_v<R, F&, A...> Delegate(Object* owner, F closure) : Delegate(std::move(closure)) {
        _owner = owner;
        _hasOwner = true;
    }
    // No owner: the delegate must not be called after what it captures is destroyed.
    template <class F>
    requires(std::is_invocable_r_v<R, F&, A...> && !std::is_same_v<std::remove_cvref_t<F>, Delegate>)
        Delegate(F closure)
        : _closure(std::make_shared<F>(std::move(closure))) {
        _call = [](const Delegate& self, A... values) -> R {
            return (*static_cast<F*>(self._closure.get()))(std::forward<A>(values)...);
        };
    }

    // True if a callback is set and its owner, if it has one, is alive.
    explicit operator bool() const { return _call && (!_hasOwner || _owner); }
    R operator()(A... values) const {
        if (!*this) return R();
        const Delegate held = *this;  // it may be replaced while it runs
        return held._call(held, std::forward<A>(values)...);
    }
    bool operator==(const Delegate& other) const {
        return _call == other._call && _closure == other._closure && _method == other._method &&
               _hasOwner == other._hasOwner && _owner == other._owner;
    }

private:
    Ref<Object> _owner;
    bool _hasOwner = false;
    std::array<void*, 2> _method{};
    std::shared_ptr<void> _closure;
    R (*_call)(const Delegate&, A...) = nullptr;
};

using Action = Delegate<void()>;

// Calls listeners in the order they were added. Changes to the list during a call take effect with the next call.
template <class... A>
class Listeners {
public:
    using Listener = Delegate<void(A...)>;

    // Also drops listeners whose owner was destroyed, so that the list doesn't grow forever.
    void Add(Listener listener) {
        auto& list = MutableList();
        std::erase_if(list, [](const Listener& known) { return !known; });
        list.push_back(std::move(listener));
    }
    void AddOnce(Listener listener) {
        if (listener && !Contains(listener)) Add(std::move(listener));
    }
    // Removes the last equal listener. Returns whether there was one.
    bool Remove(const Listener& listener) {
        if (!Contains(listener)) return false;
        auto& list = MutableList();
        list.erase(std::find(list.rbegin(), list.rend(), listener).base() - 1);
        return true;
    }
    size_t RemoveAll(const Listener& listener) { return Contains(listener) ? std::erase(MutableList(), listener) : 0; }
    void Clear() { _list.reset(); }
    bool Contains(const Listener& listener) const {
        return _list && std::find(_list->begin(), _list->end(), listener) != _list->end();
    }
    size_t Size() const { return _list ? _list->size() : 0; }

    void operator()(A... values) const {
        const auto held = _list;
        if (!held) return;
        for (const Listener& listener : *held) {
            if (listener) Guarded([&] { listener(values...); });
        }
    }

private:
    std::vector<Listener>& MutableList() {  // copy on write, since a call may be iterating over the list
        if (!_list) {
            _list = std::make_shared<std::vector<Listener>>();
        } else if (_list.use_count() > 1) {
            _list = std::make_shared<std::vector<Listener>>(*_list);
        }
        return *_list;
    }
    std::shared_ptr<std::vector<Listener>> _list;
};
