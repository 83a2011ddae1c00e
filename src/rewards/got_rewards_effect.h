// The show of what was granted: gold and endless lives fly to their counters, everything else pops up, one after the
// other, and flies to where it is used.
#pragma once
#include <optional>
#include <vector>

#include "engine/clips/tween.h"
#include "rewards/prop.h"

class GotRewardsEffect final : public Component {
public:
    static inline Ref<GotRewardsEffect> Instance;  // of the home and of the level

    // The player can't touch anything meanwhile, for 5 seconds at most. Calls back when all has landed.
    void MainShowRewards(int gold, const std::vector<int>& rewards, Action done = {});  // item, count, item, count
    void MainShowRewardsByProps(const std::vector<Prop>& rewards, Action done = {});    // gold among them
    void SetShowItemView(Point start) { _popup = start; }  // the next show begins there, in an open popup
    bool InPlaying() const { return _playing > 0; }

    void OnCreate() override;

private:
    Routine Show(int gold, std::vector<int> rewards, std::shared_ptr<Action> done);
    Routine ShowLife(int seconds, Point start);
    Routine ShowItems(std::vector<Prop> items, std::optional<Point> start);
    Tween FlyItem(Ref<Node> item, PropID id);

    std::optional<Point> _popup;
    int _playing = 0;
};
