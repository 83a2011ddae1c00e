// The girl in the player's room: she greets, makes a small gesture now and then, and shares in what happens there.
#pragma once
#include "engine/scene/part.h"
#include "home/wardrobe/role_ui_controller.h"

class RoomGirl final : public Component {
public:
    void Clap();
    void WatchBuild(const Node& at);  // looks towards the new piece, then cheers

    void OnEnable() override { Run(Live()); }

private:
    Routine Live();
    Routine Watch(const char* look);
    Part<RoleUIController> _role{this, ""};
    RoutineHandle _watching;
};
