// Opens the popups that interrupt or end a magic hat round.
#pragma once
#include "engine/base/delegate.h"
#include "ui/popups/pop_type.h"

class MagicHatView;

void PopMagicClown(Ref<MagicHatView> screen);                 // JokerPopView: continue or lose the pot
bool PopMagicRetain(PopType type, Ref<MagicHatView> screen);  // MagicRetainView; false if it didn't open
bool PopJokerHelp(Ref<MagicHatView> screen);                  // HelpJokerView; false if it didn't open
void CloseMagicHatWithReward(bool hasFireworks);              // ends the round and closes its popups
// The player has made no choice in the joker popup yet. If a purchase closes it, the home opens it again.
bool IsJokerWaiting();
// Lists the pot, and grants it when the player closes the list.
void ShowMagicPot(bool hasFireworks, Action whenClosed = {});
