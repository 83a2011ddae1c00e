// A touch belongs to what it began on: one that began while a popup or a tip was open or closing does nothing else
// until it is lifted, so that whoever closes a popup with it doesn't shoot as well.
#pragma once

bool BelongsToPopup(const struct Touch& touch);
