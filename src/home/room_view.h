// Shows the player's room behind the home, and how it is being built.
#pragma once
#include "engine/base/delegate.h"
#include "engine/scene/component.h"

class RoomView final : public Component {
public:
    Listeners<> OnPlayClipEnd;  // a piece stands there, and its sparks are gone

    void UnLockNode(int task);  // builds its piece. Dispatches BuildShowFlyStar as the sparks leave
    void ReplayBuild();         // all of it once more; then dispatches AreaReplayFinish

    void OnStart() override;

private:
    void OnAreaUnlock(int oldArea);
    void ShowRoom();
    Routine LoadArea();
    Routine Build(int task);
    Routine Replay();
};
