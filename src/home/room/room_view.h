// Shows the player's room behind the home and builds pieces into it, or shows the treasure garden instead.
#pragma once
#include "engine/base/delegate.h"
#include "engine/scene/component.h"

class RoomView final : public Component {
public:
    Listeners<> OnPlayClipEnd;  // the sparks of a built piece have ended

    void UnLockNode(int task);  // builds its piece. Dispatches BuildShowFlyStar as the sparks leave
    void ReplayBuild();         // replays the whole build, then dispatches AreaReplayFinish once per piece

    void OpenTreasureArea(Ref<Node> garden);  // uses the current shared background; releases the room
    // Return to the room once it has loaded. The first deactivates the garden, the second destroys it.
    void ResumeArea() { LeaveGarden(false); }
    void DestoryTreasureArea();

    void OnStart() override;
    void OnDisable() override;

private:
    void LoadArea();
    void DestoryArea();
    void ReleaseBackdrops() const;  // the dimmed backgrounds used in levels
    void OnAreaUnlock(int oldId);
    void LeaveGarden(bool destroys);
    Routine LoadRoom(bool destroysGarden);
    Routine Build(int task);
    Routine Replay();

    Ref<Node> _treasureObj;
    std::string _curAreaName;  // of the room that is shown
    RoutineHandle _loading, _replaying;
    bool _isBuilding = false;
};
