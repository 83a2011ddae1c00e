// Draws a ball or element in the editors as a plain image, without its game components.
#pragma once

class Image;

namespace CellHelper {

void SetCellSprite(int id, Image& picture);
bool IsSwitchPan(int id);  // whether it has rotated variants under consecutive ids

}  // namespace CellHelper
