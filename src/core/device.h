// Device class: low-end devices get lighter assets, tall and wide screens a different layout.
#pragma once

namespace Device {

bool ISLow();
bool IsSuperLow();
bool IsMoveBottom();                    // fast enough to animate the home's page changes
void SetScreen(int width, int height);  // in pixels; only between scenes
bool ISWideScreen();                    // wider than 9:16
bool IsGameLongScreen();                // at least 18:35 below the cut-out; cached until SetScreen
int GetSafeOffset();                    // the largest cut-out ever seen at the top, in pixels; stored as "playerOffset"

}  // namespace Device
