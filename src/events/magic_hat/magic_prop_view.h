// Reward icon above a magic hat (a world slot) or in the pot (a UI slot). Unlike a plain PropView, gold is a handful of
// coins, attire coins and passes read "x25", and unlimited lives have their own badge.
#pragma once
#include "rewards/prop_view.h"

class MagicPropView {
public:
    MagicPropView(Ref<Node> slot, PropID id, int num);  // fills the slot and shows it; gold in the world counts up

    void DisableNumAnimation() { SetParam(1); }
    void SetParam(int value);  // non-zero disables the count-up
    void TurnToGray();
    void TurnToNormal() { _view->TurnToNormal(); }

    // Not called by the game
    Tween RunFlyEffect();  // flies it to its bar, gold as a coin shower; destroys the slot

private:
    void MoveAmount(const char* from, const char* to, const std::string& text);

    Ref<PropView> _view;
};
