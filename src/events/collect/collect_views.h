// The two popups that the collect bar hands something to.
#pragma once
#include <vector>

#include "engine/clips/tween.h"
#include "engine/text/text.h"
#include "foundation/prop_id.h"
#include "foundation/reward.h"
#include "ui/popups/base_view.h"

// A level's yield pops up and flies into the bar. The popup closes by itself.
class CollectObjFlyView final : public BaseView {
public:
    // `bar` stands in front of the dim background meanwhile; `target` is a world position on it.
    void ShowObjFly(Ref<Node> bar, Point target, int num, Action callBack);

    bool IsNeedConClude() const override { return false; }
    bool IsAllowBlankClick() const override { return false; }
    bool IsAllowEscClick() const override { return false; }
    void OnShowCompleted() override {}  // it stays frozen
    void OnBeforeRecycle() override { ResetCollectProgress(); }

private:
    Routine ShowDoubling(int num);
    void Dim(bool isDouble);
    void MoveCollectProToPopUI(Ref<Node> bar);
    void ResetCollectProgress();
    Routine Close();

    Part<Node> _collectObj{this, "CollectObj"}, _topNode{this, "CollectProgressTF/TopNode"};
    Part<Node> _tomato{this, "CollectObj/Rewards1"}, _bottle{this, "CollectObj/Rewards2"};
    Part<Node> _lightBg{this, "CollectObj/LightBg"}, _moveStar{this, "CollectObj/StarSparks"};
    Part<Node> _popSparks{this, "CollectObj/SparksPopIn3D"};
    Part<Text> _num{this, "CollectObj/Num"}, _doubleNum{this, "CollectObj/DoubleNum"};
    Ref<Node> _bar, _barParent;
    int _barPlace = 0;
};

// The reward of a stage, large; a tap sends it to its bar.
class CollectRewardView final : public BaseView {
public:
    // Shows the first of `rewards`. `taken` runs at the tap, `landed` after the flight.
    void SetPropImg(const RewardList& rewards, Action taken, Action landed);
    void ShowReward(Point start);

    bool IsNeedConClude() const override { return false; }
    bool IsAllowBlankClick() const override { return _isBlankClick; }
    bool IsNeedStopEventSystem() const override { return false; }
    bool IsInShow() const override { return !_isBlankClick; }
    void OnCloseClicked() override;

private:
    Part<Node> _title{this, "Title"}, _tap{this, "Tap"};
    Ref<Node> _propShow;
    PropID _propId{};
    int _propNum = 0;
    Action _taken, _landed;
    bool _isBlankClick = false;
};
