// What fills a window that doesn't have the game's shape: wallpaper, and a gold rail around the game.
#pragma once
#include "engine/graphics/draw_list.h"

void PaintWindowMargins(DrawList& list, const Box& frame);
