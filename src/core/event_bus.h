// The program-wide events. Whoever changes something dispatches an id; everybody registered for it is called at once.
//     EnumEvent::Register(EventDefine::ANewDay, {this, &HomeView::OnNewDay});
// Main thread only. A listener that has gone is skipped, so unregistering is a courtesy.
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
    // Takes away every registration equal to it. False when nobody ever registered for the id.
    static bool UnRegister(EventDefine id, const Handler& handler);
    // Calls those who stood on the list when it began. False when nobody ever registered for the id.
    static bool Dispatch(EventDefine id, A... values);

private:
    std::unordered_map<EventDefine, Listeners<A...>> _listeners;
};

// Three buses that know nothing of each other: without argument, with a number, with an object. Read the object with
// std::any_cast<const VersionParams>(&object), which is none for another type.
using EnumEvent = EventBus<>;
using EnumEventIntParam = EventBus<int>;
using EnumEventParams = EventBus<const std::any&>;

extern template class EventBus<>;
extern template class EventBus<int>;
extern template class EventBus<const std::any&>;
