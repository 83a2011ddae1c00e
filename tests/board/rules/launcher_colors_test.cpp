/*
 * Checks the bookkeeping behind the launcher's random colours and the energy that colours collect.
 * LauncherColors keeps the ball ids of each colour on the board and a weight for each colour.
 * Adding and removing balls decides which colours are listed, and ChangeRandom shifts weight
 * between those listed. ColorEnergy is separate and holds one capped amount per colour.
 */
#include "board/rules/launcher_colors.h"

#include <gtest/gtest.h>

#include "board/rules/color_energy.h"

namespace {

constexpr EColorType Red = EColorType::Red, Blue = EColorType::Blue, Green = EColorType::Green,
                     Orange = EColorType::Orange;

// Opens the protected parts of LauncherColors to the tests and starts it from given weights.
class Colors : public LauncherColors {
public:
    // One ball of each, whose id is its colour's number.
    explicit Colors(const std::vector<std::pair<EColorType, int>>& weights) {
        for (const auto& [color, weight] : weights) AddColor(int(color), color);
        // The colours must be known before this call, and the weights are written after it so that
        // they replace its own starting values.
        InitWeightsDic();
        for (const auto& [color, weight] : weights) _ballWeightsDic[size_t(color)] = weight;
    }
    std::vector<int> Weights() const {
        std::vector<int> weights;
        for (EColorType color : BoardColors()) weights.push_back(GetBallColorWeights(color));
        return weights;
    }
    using LauncherColors::AddColor;
    using LauncherColors::RemoveColor;
};

TEST(LauncherColors, WeightMovesInWholeNumbers) {
    struct Case {
        const char* what;
        std::vector<std::pair<EColorType, int>> before;
        EColorType color;
        int amount;
        std::vector<int> after;
    };
    // Taking 665 from Red gives 332 to each of the other two, and the 1 left over goes to Blue,
    // the first: 1333 and 1332. Where 600 is asked of a colour that has 400, only 400 moves, 200
    // to each.
    const Case cases[] = {
        {"a drawn colour gives to the others",
         {{Red, 1000}, {Blue, 1000}, {Green, 1000}},
         Blue,
         -600,
         {1300, 400, 1300}},
        {"a low one gives all it has", {{Red, 1300}, {Blue, 400}, {Green, 1300}}, Blue, -600, {1500, 0, 1500}},
        {"the rest goes to the first", {{Red, 1109}, {Blue, 1000}, {Green, 1000}}, Red, -665, {444, 1333, 1332}},
        {"those who can't pay leave it to the others",
         {{Red, 100}, {Blue, 50}, {Green, 1200}, {Orange, 1500}},
         Red,
         400,
         {500, 0, 983, 1283}},
        {"alone there is nobody to give to", {{Red, 1000}}, Red, -600, {1000}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        Colors colors(c.before);
        colors.ChangeRandom(c.color, c.amount);
        EXPECT_EQ(colors.Weights(), c.after);
    }
}

TEST(LauncherColors, ARemovedColourPassesOnItsWeightAndItsIndex) {
    Colors colors({{Red, 1000}, {Blue, 1000}, {Green, 1000}, {Orange, 1000}});
    colors.AddColor(9, Green);
    // Ball 9 is the second green one, so the colour stays listed until the other goes too.
    EXPECT_TRUE(colors.RemoveColor(9, Green));
    EXPECT_TRUE(colors.HasBallColor(Green));
    EXPECT_TRUE(colors.RemoveColor(int(Green), Green));
    EXPECT_EQ(colors.Weights(), (std::vector{1500, 1500, 1500}));
    // An id that is already gone is refused.
    EXPECT_FALSE(colors.RemoveColor(int(Green), Green));
    colors.AddColor(10, Green);
    // Green comes back in third place, ahead of Orange, and not at the end. Its weight starts from
    // 0.
    EXPECT_EQ(colors.BoardColors(), (std::vector{Red, Blue, Green, Orange}));
    EXPECT_EQ(colors.GetBallColorWeights(Green), 0);
}

TEST(LauncherColors, AThousandDrawsLeaveAColourToDraw) {
    // With all weights at 0 there is nothing to draw by, yet the cycles must end with some weight
    // to draw.
    Colors colors({{Red, 0}, {Blue, 0}, {Green, 0}, {Orange, 0}});
    colors.TestCycle1000();
    int total = 0;
    for (const std::optional<int>& weight : colors.BallWeightsDic()) total += weight.value_or(0);
    EXPECT_GT(total, 0);
    EXPECT_LE(total, 4000) << "weight moves between colours, none is made";
}

TEST(ColorEnergy, FillsOnceAndIsSpentAtOnce) {
    ColorEnergy energy;
    EXPECT_FALSE(energy.UseEnergy(Red));
    energy.AddEnergy(Red, 150);
    EXPECT_FALSE(energy.IsEnergyFull(Red));
    energy.AddEnergy(Red, 30);
    // 150 + 30 stops at the cap of 160.
    EXPECT_EQ(energy.GetEnergy(Red), 160);
    // None has no store of its own, and adding to it must leave Red full.
    energy.AddEnergy(EColorType::None, 30);
    EXPECT_TRUE(energy.UseEnergy(Red));
    EXPECT_EQ(energy.GetEnergy(Red), 0);
}

}  // namespace
