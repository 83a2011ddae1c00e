// Global event bus. Dispatching an id calls all its listeners synchronously, on the main thread only.
//     EnumEvent::Register(EventDefine::ANewDay, {this, &HomeView::OnNewDay});
// Destroyed listeners are skipped, so unregistering is optional.
#pragma once
#include <any>
#include <unordered_map>

#include "core/event_define.h"
#include "core/singleton.h"
#include "engine/base/delegate.h"

template <class... A>
class EventBus : public Singleton<EventBus<A...>> {
public:
    using Handler = Delegate<void(A...)>;

    // A handler registered twice is called twice. False for an empty handler.
    static bool Register(EventDefine id, const Handler& handler);
    // Removes every equal registration. False if the id never had a listener.
    static bool UnRegister(EventDefine id, const Handler& handler);
    // Calls the handlers that were registered when the dispatch began. False if the id never had a listener.
    static bool Dispatch(EventDefine id, A... values);

private:
    std::unordered_map<EventDefine, Listeners<A...>> _listeners;
};

// Three independent buses: no argument, an int, an object. To read the object:
//     std::any_cast<const VersionParams>(&object)  // null for another type
using EnumEvent = EventBus<>;
using EnumEventIntParam = EventBus<int>;
using EnumEventParams = EventBus<const std::any&>;

extern template class EventBus<>;
extern template class EventBus<int>;
extern template class EventBus<const std::any&>;
