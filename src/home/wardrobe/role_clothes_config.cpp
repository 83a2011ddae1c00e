#include "home/wardrobe/role_clothes_config.h"

#include <algorithm>

#include "core/time_util.h"
#include "foundation/tables/config_mgr.h"
#include "home/neighbours.h"
#include "home/wardrobe/role_clothes_conf.h"

namespace {

using namespace RoleClothesConfig;

constexpr struct Season {
    int outfit;
    int64_t begins, ends;                                    // Unix seconds
} Seasons[] = {{ChristmasClothes, 1702598400, 1703721601},   // 15 to 27 December 2023
               {NewYearClothes, 1703808000, 1705276801},     // 29 December to 14 January
               {ValentineClothes, 1707436800, 1708214401}};  // 9 to 17 February

const Season* SeasonOf(int outfit) {
    const auto found = std::ranges::find(Seasons, outfit, &Season::outfit);
    return found == std::end(Seasons) ? nullptr : found;
}

bool IsListed(int outfit) {
    const Season* season = SeasonOf(outfit);
    return !season || TimeUtil::Now() >= season->begins || Neighbours::isSeasonalGiftOn(outfit);
}

}  // namespace

namespace RoleClothesConfig {

std::vector<int> ReturnAllClothesList() {
    std::vector<int> outfits;
    for (const auto& [id, row] : ConfigMgr::Get<RoleClothesConf>().Rows()) {
        if (IsListed(id)) outfits.push_back(id);
    }
    return outfits;
}

std::vector<int> ReturnList(int type) {
    std::vector<int> outfits = ReturnAllClothesList();
    std::erase_if(outfits, [&](int outfit) { return OutfitConf(outfit).Type != type; });
    return outfits;
}

bool IsInSeason(int outfit) {
    const Season* season = SeasonOf(outfit);
    return season && TimeUtil::Now() >= season->begins && TimeUtil::Now() < season->ends;
}

void Sort(std::vector<int>& outfits, const std::function<bool(int, int)>& mayPrecede) {
    const std::function<void(int, int)> order = [&](int left, int right) {
        if (left >= right) return;
        const int pivot = outfits[size_t(left)];
        int i = left, j = right;
        while (i < j) {
            while (i < j && !mayPrecede(outfits[size_t(j)], pivot)) j--;
            if (i < j) outfits[size_t(i++)] = outfits[size_t(j)];
            while (i < j && !mayPrecede(pivot, outfits[size_t(i)])) i++;
            if (i < j) outfits[size_t(j--)] = outfits[size_t(i)];
        }
        outfits[size_t(i)] = pivot;
        order(left, i - 1);
        order(i + 1, right);
    };
    order(0, int(outfits.size()) - 1);
}

}  // namespace RoleClothesConfig
