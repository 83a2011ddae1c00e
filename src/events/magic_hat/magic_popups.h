// The popups that interrupt or end a magic hat run.
#pragma once
#include "engine/base/delegate.h"
#include "ui/popups/pop_type.h"

class MagicHatView;

void PopMagicClown(Ref<MagicHatView> screen);                 // the joker: play on, or lose the pot
bool PopMagicRetain(PopType type, Ref<MagicHatView> screen);  // quit or stay; false: it couldn't be opened
void CloseMagicHatWithReward(bool hasFireworks);              // ends the run and closes all its popups
// Lists the pot, and grants it when the player closes the list.
void ShowMagicPot(bool hasFireworks, Action whenClosed = {});
