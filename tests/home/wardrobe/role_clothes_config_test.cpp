#include "home/wardrobe/role_clothes_config.h"

#include <algorithm>

#include "shop/seasonal_gift.h"
#include "support/player_test.h"

namespace {

using namespace RoleClothesConfig;

class RoleClothesConfigTest : public PlayerTest {
protected:
    void SetTime(int64_t utcSeconds) { clock->utcMilliseconds = utcSeconds * 1000; }
    static bool IsListed(int outfit) { return std::ranges::count(ReturnAllClothesList(), outfit) == 1; }
};

TEST_F(RoleClothesConfigTest, SeasonalOutfitsStayListedAfterTheirSeason) {
    const struct {
        int outfit;
        int64_t begins, ends;
    } seasons[] = {{ChristmasClothes, 1702598400, 1703721601},
                   {NewYearClothes, 1703808000, 1705276801},
                   {ValentineClothes, 1707436800, 1708214401}};
    for (const auto& season : seasons) {
        SCOPED_TRACE(season.outfit);
        SetTime(season.begins - 1);
        EXPECT_FALSE(IsListed(season.outfit));
        EXPECT_FALSE(IsInSeason(season.outfit));
        SetTime(season.begins);
        EXPECT_TRUE(IsListed(season.outfit));
        EXPECT_TRUE(IsInSeason(season.outfit));
        SetTime(season.ends - 1);
        EXPECT_TRUE(IsInSeason(season.outfit));
        SetTime(season.ends);
        EXPECT_FALSE(IsInSeason(season.outfit));
        EXPECT_TRUE(IsListed(season.outfit));
        SetTime(season.begins - 1);  // its gift event runs already
        SeasonalGift::All()[size_t(season.outfit - ChristmasClothes)]->IsRunning = true;
        EXPECT_TRUE(IsListed(season.outfit));
    }
    SetTime(1767225600);
    EXPECT_EQ(ReturnList(1), (std::vector{1, 2, 3, 4, 5, 6}));
    EXPECT_EQ(ReturnList(2).size(), 8u);
}

TEST_F(RoleClothesConfigTest, TiesComeOutInTheQuicksortsOwnOrder) {
    std::vector<int> outfits = {31, 12, 33, 14, 35};
    Sort(outfits, [](int a, int b) { return a / 10 <= b / 10; });
    EXPECT_EQ(outfits, (std::vector{12, 14, 35, 31, 33}));
}

}  // namespace
