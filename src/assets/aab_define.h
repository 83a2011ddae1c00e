// Asset keys that several rooms use. Those that end in the middle are completed with a number and ".bytes".
#pragma once

namespace AABDefine {

constexpr char RoleClothesBg[] = "Attire/attire_bg01.bytes";
constexpr char RoleClothesChristmasBg[] = "Attire/attire_bg01_christmas.bytes";
constexpr char TreasureBg[] = "TreasureBg";
constexpr char MagicHatPreview[] = "Preview/preview_bg_103.bytes";
constexpr char RoleClothesAtlasBg[] = "Attire/attire_end_00";      // the outfit's quality
constexpr char RoleClothesAtlasGrayBg[] = "Attire/attire_end_10";  // the same
constexpr char RoleClothesIconFrame[] = "Attire/attire_frame_10";  // the same
constexpr char LoadingPrefab[] = "PopView/Loading.prefab";

}  // namespace AABDefine
