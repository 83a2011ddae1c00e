// Parses deep links and holds their target until the home has handled it.
#pragma once
#include <string>

#include "core/singleton.h"

class InAppEvent : public Singleton<InAppEvent> {
public:
    std::string EventRoom, EventName;  // "" if not set
    int GetEventRoomID() const;        // the area id, 0 for an unknown room
    void SetEventRoom(const std::string& roomName) { EventRoom = roomName; }

    // "varnelorbnestdecor://event?room=wine_room&event=treasure". Dispatches EventKeyNewRoom and EventKeyNewEvent.
    static void OnHandleEventDeepLink(const std::string& link);
};
