// Pictures by their file names alone, out of the folders that belong to an atlas:
//     SpriteAtlasMgr::GetSprite("KitchenAtlasIcon", task.Icon)
#pragma once
#include <string_view>

#include "engine/graphics/picture.h"

namespace SpriteAtlasMgr {

Picture GetSprite(std::string_view atlas, std::string_view name);  // none when the atlas has no such picture
inline Picture GetGameSprite(std::string_view name) {              // of the board
    return GetSprite("GameAtlas", name);
}

}  // namespace SpriteAtlasMgr
