// The door into every level, at home and for another try in the level's scene.
#pragma once

void ShowRetry();  // instead of whatever is open
