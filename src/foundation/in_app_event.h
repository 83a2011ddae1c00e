// Where a link from outside wants to go, until the home has dealt with it.
#pragma once
#include <string>

#include "core/singleton.h"

class InAppEvent : public Singleton<InAppEvent> {
public:
    std::string EventRoom, EventName;  // "" for none
    int GetEventRoomID() const;        // the area, 0 for a room that the game doesn't know
    void SetEventRoom(const std::string& roomName) { EventRoom = roomName; }

    // "varnelorbnestdecor://event?room=wine_room&event=treasure". Dispatches EventKeyNewRoom and EventKeyNewEvent.
    static void OnHandleEventDeepLink(const std::string& link);
};
