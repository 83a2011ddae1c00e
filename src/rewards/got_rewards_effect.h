// The standard show of rewards that were granted: gold and unlimited lives fly to their bars, other items pop up one
// after the other and then fly to where they are used.
#pragma once
#include <optional>
#include <vector>

#include "engine/clips/tween.h"
#include "foundation/reward.h"
#include "inventory/prop.h"

class GotRewardsEffect final : public Component {
public:
    static inline Ref<GotRewardsEffect> Instance;  // one in the home, one in a level

    // Input is blocked for 5 seconds at most. `done` runs when everything has landed, also of shows that overlap.
    void MainShowRewards(int gold, const RewardList& rewards, Action done = {});
    void MainShowRewards(int gold, const RewardList& rewards, Point goldPos);
    void MainShowRewardsByProps(const std::vector<Prop>& rewards, Action done = {});  // gold among them
    Tween GoldMainShow(int gold, Point goldPos);           // only the coin shower; no input block
    void SetShowItemView(Point start) { _popup = start; }  // the next show starts there, over an open popup
    bool InPlaying() const { return _blockingShows > 0; }

    // World positions of the canvas's anchors.
    Point GetRewardGoldPos() const { return Anchor("GoldPositon"); }
    Point GetRewardKeyPos() const { return Anchor("KeyPositon"); }
    Point GetRewardMedalPos() const { return Anchor("MedalPositon"); }
    Point GetRewardMedalRewardsPos() const { return Anchor("MedalAwardPostion"); }
    std::vector<Point> GetTurntableLinePos() const;
    Ref<Node> GetUIEffectCanvas() const;

    void OnCreate() override;

private:
    Routine Show(int gold, RewardList rewards, Point goldPos);
    Routine ShowLife(int seconds, Point start);
    Routine ShowItems(std::vector<Prop> items, std::optional<Point> start);
    Tween FlyItem(Ref<Node> item, PropID id);
    void EndShow();
    Point Anchor(const char* name) const;

    std::optional<Point> _popup;
    Listeners<> _ended;
    int _shows = 0, _blockingShows = 0;
};
