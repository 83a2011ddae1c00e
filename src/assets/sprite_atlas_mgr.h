// Sprite atlases: named groups of picture folders (atlases.txt), for looking up a picture by file name.
//     SpriteAtlasMgr::GetSprite("KitchenAtlasIcon", task.Icon)
#pragma once
#include <string>
#include <string_view>

#include "engine/graphics/picture.h"
#include "engine/scene/routine.h"

namespace SpriteAtlasMgr {

// Appends "Low" on low-end devices, which decode the same pictures at two thirds of their size. The other functions
// take the name without that suffix.
std::string GetAtlasName(std::string_view name);
Picture GetSprite(std::string_view atlas, std::string_view name);  // null when the atlas has no such picture
inline Picture GetGameSprite(std::string_view name) {              // of the board
    return GetSprite("GameAtlas", name);
}

void ReleaseAtlas(std::string_view name);  // unloads all of its pictures that are no longer drawn

// Not called by the game
void Dump();
Routine LoadAtlasByName(std::string name);  // ends when its small pictures are decoded; large ones load when drawn
bool IsStoreInDic(std::string_view name);   // it has been used or loaded since it was last released
inline void ClearMagicHatAtlas() {
    ReleaseAtlas("MagicHatAtlas");
}
inline void ClearAttireAtlas() {
    ReleaseAtlas("AttireAtlas");
}
inline void ClearAtlas() {
    ReleaseAtlas("SignAtlas");
}

}  // namespace SpriteAtlasMgr
