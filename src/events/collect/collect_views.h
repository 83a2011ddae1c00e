// The two popups that the bar hands something to.
#pragma once
#include <vector>

#include "engine/clips/tween.h"
#include "engine/text/text.h"
#include "ui/base_view.h"

// What a level gathered pops up and flies into the bar.
class CollectObjFlyView final : public BaseView {
public:
    // For co_await: over when it has arrived. The popup goes by itself.
    Routine ShowObjFly(Ref<Node> to, int count);
    bool IsNeedConClude() const override { return false; }
    bool IsAllowBlankClick() const override { return false; }
    bool IsAllowEscClick() const override { return false; }

private:
    Routine Close();
    Part<Node> _collectObj{this, "CollectObj"};
    Part<Text> _num{this, "CollectObj/Num"}, _doubleNum{this, "CollectObj/DoubleNum"};
};

// The reward of a stage, large; a touch sends it to its place.
class CollectRewardView final : public BaseView {
public:
    // Calls `grant` when it is taken and `over` when it is where it belongs.
    void ShowReward(Point from, std::vector<int> rewards, Action grant, Action over);
    bool IsNeedConClude() const override { return false; }
    bool IsAllowBlankClick() const override { return false; }
    bool IsNeedStopEventSystem() const override { return false; }
    void OnCloseClicked() override;

private:
    Part<Node> _reward{this, "Reward"};
    std::vector<int> _rewards;
    Action _grant, _over;
    bool _isThere = false;
};
