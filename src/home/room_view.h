// Shows the player's room behind the home, and how it is being built.
#pragma once
#include "engine/scene/component.h"

class RoomView final : public Component {
public:
    // For co_await, over when the sparks are gone.
    Routine Build(int task);  // puts its piece into the room. Dispatches BuildShowFlyStar as the sparks leave
    Routine Replay();         // all of it once more

    void OnStart() override;

private:
    void OnAreaUnlock(int oldArea);
    void ShowRoom();
    Routine LoadArea();
};
