// Turns a picture of a letter into its distance field.
#pragma once
#include "engine/graphics/glyph_pages.h"

// Half as wide and high: 127 at the edge, 255 and 0 at `spread` of its own pixels inside and outside. Width and height
// of the letter must be even, with an empty margin of 2 * spread.
GreyBitmap MakeDistanceField(const GreyBitmap& letter, float spread);
