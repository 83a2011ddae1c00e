// The row of tiles before the hats: everything won in the run so far.
#pragma once
#include "engine/scene/component.h"
#include "foundation/prop_id.h"

class MagicPot final : public Component {
public:
    void RewardListInit();                   // from the saved pot
    Point ReturnPosInList(PropID id) const;  // in the world, where a won item lands
    void RewardsListTurnToShow(PropID id);   // it has landed, and the saved pot holds it already
    void AllPropShowAni();

private:
    Ref<Node> Tile(PropID id) const;
    Ref<Node> MakeTile(PropID id);
    Routine RewardsListMoveToCener(Ref<Node> newTile);
    static Routine DelayPropIdleAni(Ref<Node> tile);
};
