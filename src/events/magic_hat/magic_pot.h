// Widget with the magic hat pot: a row of tiles, one per item won in this round.
#pragma once
#include "engine/scene/component.h"
#include "foundation/prop_id.h"

class MagicPot final : public Component {
public:
    void RewardListInit();                   // from the saved pot
    Point ReturnPosInList(PropID id) const;  // world position at which a won item lands
    void RewardsListTurnToShow(PropID id);   // call after the item has landed and been saved
    void AllPropShowAni();

private:
    void ClearRewardList();
    Ref<Node> Tile(PropID id) const;
    Ref<Node> MakeTile(PropID id);
    Routine RewardsListMoveToCener(Ref<Node> newTile);
    static Routine DelayPropIdleAni(Ref<Node> tile);
};
