// Draws a ball or element in the editors as a plain image, without its game components.
#pragma once

#include "board/pieces/ball_types.h"

class Image;
struct BallConfig;

namespace CellHelper {

void SetCellSprite(int id, Image& picture);
void SetCellSprite(const BallConfig& ball, Image& picture);  // without a sprite, shows its editor template
const char* GetColorSprite(EColorType color);                // sprite name in the game atlas, or ""
bool IsSwitchPan(int id);                                    // whether it has rotated variants under consecutive ids

}  // namespace CellHelper
