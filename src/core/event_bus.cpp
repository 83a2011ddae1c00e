/*
 * Keeps a list of listeners per event id, in one singleton for each set of argument types. The
 * templates are defined here and not in the header, so a new argument list needs an instantiation
 * at the end.
 */
#include "core/event_bus.h"

template <class... A>
bool EventBus<A...>::Register(EventDefine id, const Handler& handler) {
    if (!handler) return false;
    EventBus::Instance()._listeners[id].Add(handler);
    return true;
}

template <class... A>
bool EventBus<A...>::UnRegister(EventDefine id, const Handler& handler) {
    auto& listeners = EventBus::Instance()._listeners;
    const auto known = listeners.find(id);
    if (known == listeners.end() || !handler) return false;
    // The list stays in the map even when it becomes empty, so a later Dispatch of this id still
    // returns true.
    known->second.RemoveAll(handler);
    return true;
}

template <class... A>
bool EventBus<A...>::Dispatch(EventDefine id, A... values) {
    const auto& listeners = EventBus::Instance()._listeners;
    const auto known = listeners.find(id);
    if (known == listeners.end()) return false;
    known->second(values...);
    return true;
}

template class EventBus<>;
template class EventBus<int>;
template class EventBus<const std::any&>;
