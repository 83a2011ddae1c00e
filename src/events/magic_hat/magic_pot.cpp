/*
 * Shows the rewards won in the round as a row of tiles, with one tile for each PropID. A tile is
 * named after the number of its id, and that name is how later calls find it. Totals are read from
 * MagicHatRewards(), so a win must be saved there before RewardsListTurnToShow is called.
 * RewardListInit rebuilds the whole row, while a win updates or adds a single tile.
 */
#include "events/magic_hat/magic_pot.h"

#include "engine/assets/assets.h"
#include "engine/clips/clip_player.h"
#include "engine/clips/tween.h"
#include "engine/scene/registered.h"
#include "events/magic_hat/magic_hat_module.h"
#include "events/magic_hat/magic_hat_rewards_module.h"
#include "events/magic_hat/magic_prop_view.h"

namespace {

const Registered<MagicPot> MagicPotClass("MagicPot");

constexpr float TileScale = 0.9f, TileWidth = 120;
constexpr int RowLength = 8;

void ShowTotal(Ref<Node> tile, PropID id) {
    MagicPropView(tile, id, MagicHatRewards().ReturnRewardValue(id));
}

void PlayIdle(Ref<Node> tile) {
    tile->Get<Clips>()->Play("Ani_MagicImageProp_Idle");
}

}  // namespace

Ref<Node> MagicPot::Tile(PropID id) const {
    return node->Find(std::to_string(int(id)));
}

Ref<Node> MagicPot::MakeTile(PropID id) {
    const Ref<Node> tile = Assets::Make("Other/MagicImageProp", node);
    tile->SetName(std::to_string(int(id)));
    tile->SetScale(TileScale);
    ShowTotal(tile, id);
    return tile;
}

void MagicPot::ClearRewardList() {
    for (const Ref<Node>& tile : node->Children()) tile->Destroy();
}

void MagicPot::RewardListInit() {
    ClearRewardList();
    MagicHatModule& hats = MagicHats();
    hats.RewardsDicToArray();
    for (const Reward& reward : hats.Pot()) MakeTile(reward.id);
    AllPropShowAni();
}

void MagicPot::AllPropShowAni() {
    for (const Ref<Node>& tile : node->Children()) PlayIdle(tile);
}

Point MagicPot::ReturnPosInList(PropID id) const {
    constexpr Point AboveRow = {0, 0.6f}, FirstTile = {0.2f, 0};
    const int count = node->ChildCount();
    // Past eight tiles one fixed point above the row serves all rewards. Below that, a reward
    // already in the pot goes to its own tile, and the first one of a round goes near the row's
    // origin.
    if (count > RowLength) return node->WorldPosition() + AboveRow;
    if (const Ref<Node> tile = Tile(id)) return tile->WorldPosition();
    if (count == 0) return node->WorldPosition() + FirstTile;
    // A new kind of reward lands one tile to the right of the last: 120 / 100 = 1.2 world units.
    return node->Child(count - 1)->WorldPosition() + Point{TileWidth / 100, 0};
}

void MagicPot::RewardsListTurnToShow(PropID id) {
    if (const Ref<Node> tile = Tile(id)) {
        // The saved total already includes the new win, so the tile is redrawn from it and nothing
        // is added here.
        ShowTotal(tile, id);
        Run(DelayPropIdleAni(tile));
        return;
    }
    MagicHats().ShowRewardsListAdd(int(id));
    const Ref<Node> tile = MakeTile(id);
    // A lone tile has no neighbours to make room, so it skips the slide.
    if (node->ChildCount() == 1) return PlayIdle(tile);
    Run(RewardsListMoveToCener(tile));
}

Routine MagicPot::DelayPropIdleAni(Ref<Node> tile) {
    tile->Get<Clips>()->Play("Ani_MagicImageProp_Shake");
    co_await Seconds(0.6);
    PlayIdle(tile);
}

// The grid has centred the longer row already, so the tiles begin half a tile to the right of their cells.
Routine MagicPot::RewardsListMoveToCener(Ref<Node> newTile) {
    for (const Ref<Node>& tile : node->Children()) {
        tile->SetAt({TileWidth / 2, 0});
        // Half a second of delay and half a second of movement add up to the one second waited
        // below, so the new tile starts its idle clip when the row has settled.
        MoveAt(tile, {0, 0}, 0.5).Delay(0.5);
    }
    co_await Seconds(1);
    PlayIdle(newTile);
}
