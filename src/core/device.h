// What kind of device it is: weak ones get lighter assets, long and wide screens another layout.
#pragma once

namespace Device {

bool ISLow();
bool IsSuperLow();
bool IsMoveBottom();                    // strong enough to move the home's pages with an animation
void SetScreen(int width, int height);  // pixels; only between scenes
bool ISWideScreen();                    // wider than 9:16
bool IsGameLongScreen();                // longer than 18:35 below the cut-out; decided when first asked
int GetSafeOffset();                    // the largest cut-out ever seen at the top, in pixels; stored as "playerOffset"

}  // namespace Device
