// Badge that shows how many of an item the player owns.
#pragma once
#include "engine/text/text.h"

// A round badge becomes a pill where the number needs it. Call after showing, hiding or changing the number.
void FitBadge(Node& badge, Text& number);
