// Converts a glyph bitmap to a signed distance field.
#pragma once
#include "engine/graphics/glyph_pages.h"

// The result has half the size: 127 at the edge, 255 and 0 at `spread` result pixels inside and outside. The input
// needs even sides and an empty margin of 2 * spread.
GreyBitmap MakeDistanceField(const GreyBitmap& glyph, float spread);
