// Asset keys shared by several folders.
#pragma once

namespace AABDefine {

constexpr char RoleClothesBg[] = "Attire/attire_bg01.bytes";
constexpr char RoleClothesChristmasBg[] = "Attire/attire_bg01_christmas.bytes";
constexpr char BigStar[] = "Common/bg_026.bytes";
constexpr char BigKey[] = "Icon/treasure_icon_001.bytes";
constexpr char TreasureBg[] = "TreasureBg";
constexpr char RetainRole[] = "Game/collect_bg_007.bytes";
constexpr char DogHouse[] = "Game/bg_043.bytes";
constexpr char GetStarBg1[] = "Game/game_bg_star1.bytes";
constexpr char FreePropBg[] = "Common/award_icon_bg.bytes";
constexpr char BigGold[] = "Icon/award_icon_009.bytes";
constexpr char BalloonFirstBox[] = "Race/breakthrough_icon_101.bytes";
constexpr char BalloonSecondBox[] = "Race/breakthrough_icon_102.bytes";
constexpr char BalloonThirdBox[] = "Race/breakthrough_icon_103.bytes";
constexpr char PiggyPreview[] = "Preview/preview_bg_101.bytes";
constexpr char RacePreview[] = "Preview/preview_bg_102.bytes";
constexpr char MagicHatPreview[] = "Preview/preview_bg_103.bytes";
constexpr char ChristmasBg[] = "Christmas/christmas_bg01.bytes";
constexpr char NewYearBg[] = "Newyear/newyear_bg01.bytes";
constexpr char ValentineBg[] = "Valentine/valentine_bg01.bytes";
constexpr char LoadingPrefab[] = "PopView/Loading.prefab";

// Prefixes, completed with a number.
constexpr char BigPig[] = "PiggyBank/piggy_icon_20";               // the bank's level
constexpr char RoleClothesAtlasBg[] = "Attire/attire_end_00";      // the outfit's quality
constexpr char RoleClothesAtlasGrayBg[] = "Attire/attire_end_10";  // the same
constexpr char RoleClothesIconFrame[] = "Attire/attire_frame_10";  // the same
constexpr char ClockAdd[] = "Game/ClockBall/ClockBall+";           // the shots that it gives

// Folders of pictures that code chooses by name.
constexpr char CommonGroup[] = "Common";
constexpr char AvatorGroup[] = "Avatar";
constexpr char PiggyRankGroup[] = "PiggyBank";
constexpr char PropsGroup[] = "Props";
constexpr char MedalGroup[] = "Medal";
constexpr char GameGroup[] = "Game";
constexpr char ShopGroup[] = "Shop";
constexpr char RaceGroup[] = "Race";

}  // namespace AABDefine
