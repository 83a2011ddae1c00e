// Counts the colours on the board and draws the launcher's next colour by weight. A drawn colour loses weight to the
// others, so every colour stays possible but long streaks are rare.
#pragma once
#include <array>
#include <optional>
#include <vector>

#include "board/pieces/ball_types.h"
#include "engine/base/ordered_map.h"

class LauncherColors {
public:
    bool HasBallColor(EColorType color) const { return _colorCountDic.contains(color); }
    int GetSurplusColorNum() const { return int(_colorCountDic.size()); }
    std::vector<EColorType> BoardColors() const;  // in a stable order, which the draw depends on
    int GetBallColorWeights(EColorType color) const { return _ballWeightsDic[size_t(color)].value_or(0); }
    using Weights = std::array<std::optional<int>, 5>;  // by colour
    void InitWeightsDic();
    EColorType RandomLaunchColor();
    // Moves weight between a colour and all the others. Integer division: the remainder goes to the first of them.
    void ChangeRandom(EColorType color, int amount);
    void AdjustBallWeights(EColorType color);  // raises the weight of a shot's colour after it was wiped
    EColorType RandomRemoveColor() const;      // any colour that has a weight; None without one

    // Not called by the game
    const Weights& BallWeightsDic() const { return _ballWeightsDic; }
    void TestCycle1000();  // debug aid: 1000 draws, to inspect the weights afterwards

protected:
    void AddColor(int ball, EColorType color);
    bool RemoveColor(int ball, EColorType color);  // false when that colour isn't on the board
    void ClearColors();

    Weights _ballWeightsDic;  // a colour may keep its weight after it has left the board

private:
    OrderedMap<EColorType, int> _colorCountDic;  // balls of each colour
    std::vector<unsigned char> _entered;         // by ball id: bit mask of the colours it is counted under
};
