// Balls and elements as the editors draw them: their pictures alone.
#pragma once

class Image;

namespace CellHelper {

void SetCellSprite(int id, Image& picture);
bool IsSwitchPan(int id);  // there is the same in other directions, under the ids beside it

}  // namespace CellHelper
