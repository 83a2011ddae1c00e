// Reads picture files; from any thread.
#pragma once
#include <string>
#include <vector>

#include "engine/graphics/renderer.h"

// The picture, and with `mipmaps` smaller ones down to a pixel, each half as large as the one before. None when the
// file can't be read.
std::vector<Pixels> ReadPicture(const std::string& file, bool mipmaps);
