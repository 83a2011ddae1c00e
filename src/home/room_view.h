// Shows the player's room behind the home, and how it is being built.
#pragma once
#include "engine/graphics/picture.h"
#include "engine/scene/component.h"

class RoomView final : public Component {
public:
    // For co_await, over when the sparks are gone.
    Routine Build(int task);  // puts its piece into the room. Dispatches BuildShowFlyStar as the sparks leave
    Routine Replay();         // all of it once more

    // Stands in the room's place, on its own ground, until it is none.
    void ShowInstead(Ref<Node> place, Picture ground = {});

    void OnStart() override;

private:
    void OnAreaUnlock(int oldArea);
    void ShowRoom();
    Routine LoadArea();

    Ref<Node> _instead;
    Picture _insteadGround;
};
