// Which outfits there are today, and in which order they stand.
#pragma once
#include <functional>
#include <vector>

namespace RoleClothesConfig {

enum Outfit { SignClothes = 10, ChristmasClothes, NewYearClothes, ValentineClothes };

// Without those whose season hasn't come yet, unless their gift event runs.
std::vector<int> ReturnAllClothesList();
std::vector<int> ReturnList(int type);  // of one list of the wardrobe

bool IsInSeason(int outfit);  // its gift may be offered

// A quicksort that fixes the order of ties, though not to the one they came in. `mayStandBefore` holds for ties too.
void Sort(std::vector<int>& outfits, const std::function<bool(int outfit, int other)>& mayStandBefore);

}  // namespace RoleClothesConfig
