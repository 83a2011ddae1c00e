// The names of the girl's animations. In a level she plays the base ones, in the wardrobe the dress ones, in the room
// some of each and the last three.
#pragma once

namespace RoleDefine {

constexpr char GirlAcitonGreet[] = "girl_base_greet01", GirlAcitonStandupt[] = "girl_base_standupt01";
constexpr char GirlAcitonCheer[] = "girl_base_cheer01", GirlAcitonCheer2[] = "girl_base_cheer02",
               GirlAcitonCheer3[] = "girl_base_cheer03";
constexpr char GirlAcitonApplaud[] = "girl_base_applaud01", GirlAcitonApplaud2[] = "girl_base_applaud02";
constexpr char GirlAcitonLike[] = "girl_base_like01", GirlAcitonExcited[] = "girl_base_excited01";
constexpr char GirlAcitonSurprise[] = "girl_base_surprise01", GirlAcitonSurprise2[] = "girl_base_surprise02",
               GirlAcitonSurprise3[] = "girl_base_surprise03", GirlAcitonMistake[] = "girl_base_mistake01";
constexpr char GirlActionDressGreet[] = "girl_dress_greet01", GirlActionDressLike[] = "girl_dress_like01",
               GirlActionDressStandupt[] = "girl_dress_standupt01";
constexpr char GirlLookLeft[] = "girl_look_left", GirlLookRight[] = "girl_look_right", GirlSway[] = "girl_sway";

}  // namespace RoleDefine
