// Paints the margins of a window with another aspect ratio than the game: wallpaper and a gold border.
#pragma once
#include "engine/graphics/draw_list.h"

void PaintWindowMargins(DrawList& list, const Box& frame);
