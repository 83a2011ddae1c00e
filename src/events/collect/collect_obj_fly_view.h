// Popup in which the last level's items appear and fly into the collect bar. It closes automatically.
#pragma once
#include "engine/text/text.h"
#include "ui/popups/base_view.h"

class CollectObjFlyView final : public BaseView {
public:
    // Reparents `bar` in front of the dimmed background for a while. `target` is a world position on it; `callBack`
    // runs when the items arrive.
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
    int _barIndex = 0;
};
