// Which outfits are currently listed, and how they are sorted.
#pragma once
#include <functional>
#include <vector>

namespace RoleClothesConfig {

enum Outfit { SignClothes = 10, ChristmasClothes, NewYearClothes, ValentineClothes };

// Omits seasonal outfits before their season, unless their gift event is running.
std::vector<int> ReturnAllClothesList();
std::vector<int> ReturnList(int type);  // of one list of the wardrobe

bool IsInSeason(int outfit);  // whether its gift may be offered

// Quicksort: not stable, but the order of ties is the same on every platform. `mayPrecede` must be true for ties.
void Sort(std::vector<int>& outfits, const std::function<bool(int outfit, int other)>& mayPrecede);

}  // namespace RoleClothesConfig
