// The standard animation of granted rewards: gold and unlimited lives fly to their bars, other items pop up one by one
// and then fly to where they are used.
#pragma once
#include <optional>
#include <vector>

#include "engine/clips/tween.h"
#include "foundation/reward.h"
#include "inventory/prop.h"

class GotRewardsEffect final : public Component {
public:
    static inline Ref<GotRewardsEffect> Instance;  // one in the home, one in a level

    // Blocks input for at most 5 seconds. `done` runs when everything has landed, including overlapping animations.
    void MainShowRewards(int gold, const RewardList& rewards, Action done = {});
    void MainShowRewards(int gold, const RewardList& rewards, Point goldPos);
    void MainShowRewardsByProps(const std::vector<Prop>& rewards, Action done = {});  // `rewards` may include gold
    Tween GoldMainShow(int gold, Point goldPos);  // only the coin shower; no input block
    // Sets the start position of the next animation, over an open popup.
    void SetShowItemView(Point start) { _popupStart = start; }
    bool InPlaying() const { return _blockingCount > 0; }

    // World positions of the canvas's anchors.
    Point GetRewardGoldPos() const { return Anchor("GoldPositon"); }
    Point GetRewardMedalRewardsPos() const { return Anchor("MedalAwardPostion"); }
    Ref<Node> GetUIEffectCanvas() const;

    void OnCreate() override;

    // Not called by the game
    Point GetRewardKeyPos() const { return Anchor("KeyPositon"); }
    Point GetRewardMedalPos() const { return Anchor("MedalPositon"); }
    std::vector<Point> GetTurntableLinePos() const;

private:
    Routine Show(int gold, RewardList rewards, Point goldPos);
    Routine ShowLife(int seconds, Point start);
    Routine ShowItems(std::vector<Prop> items, std::optional<Point> start);
    Tween FlyItem(Ref<Node> item, PropID id);
    void OnAllLanded();
    Point Anchor(const char* name) const;

    std::optional<Point> _popupStart;
    Listeners<> _ended;
    int _playingCount = 0, _blockingCount = 0;
};

bool AreRewardsFlying();  // the coins of AreaEffect included
