// Which colours are on the board, and which one the launcher draws next. A drawn colour becomes rarer and the others
// more likely, so that every colour stays possible but long runs are rare.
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
    std::vector<EColorType> BoardColors() const;  // in the order in which they are drawn from
    int GetBallColorWeights(EColorType color) const { return _ballWeightsDic[size_t(color)].value_or(0); }
    using Weights = std::array<std::optional<int>, 5>;  // by colour
    const Weights& BallWeightsDic() const { return _ballWeightsDic; }
    void InitWeightsDic();
    EColorType RandomLaunchColor();
    // Moves weight between a colour and all others. Whole numbers: what doesn't divide goes to the first one.
    void ChangeRandom(EColorType color, int amount);
    void AdjustBallWeights(EColorType color);  // a wiped shot's colour may come again soon
    EColorType RandomRemoveColor() const;      // any colour that has a weight; None without one
    void TestCycle1000();  // for developers: a thousand draws, after which the weights can be inspected

protected:
    void AddColor(int ball, EColorType color);
    bool RemoveColor(int ball, EColorType color);  // false when that colour isn't on the board
    void ClearColors();

    Weights _ballWeightsDic;  // a colour may keep its weight after it has left the board

private:
    OrderedMap<EColorType, int> _colorCountDic;  // balls of each colour
    std::vector<unsigned char> _entered;         // by ball id: bits of the colours it is entered under
};
