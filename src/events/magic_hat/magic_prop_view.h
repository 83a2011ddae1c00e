// An item over a hat (a world slot) or in the pot (a UI slot). It differs from the game's other item views in small
// ways: gold is a handful of coins, attire coins and passes read "x25", unlimited lives have a badge of their own.
#pragma once
#include "rewards/prop_view.h"

class MagicPropView {
public:
    MagicPropView(Ref<Node> slot, PropID id, int num);  // fills the slot and shows it; gold in the world counts up

    void DisableNumAnimation() { SetParam(1); }
    void SetParam(int value);  // not 0: no counting up
    void TurnToGray();
    void TurnToNormal() { _view->TurnToNormal(); }
    Tween RunFlyEffect();  // to its bar, gold as a coin shower; the slot is destroyed

private:
    void MoveAmount(const char* from, const char* to, const std::string& text);

    Ref<PropView> _view;
};
