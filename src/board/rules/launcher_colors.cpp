#include "board/rules/launcher_colors.h"

#include <algorithm>
#include <cmath>

#include "core/random_helper.h"

namespace {

constexpr int StartWeight = 1000;
constexpr int LeastWeight = 100;     // a weight that would fall to this or below becomes 0
constexpr int LeastReduction = 600;  // what a drawn colour loses, or 60 % when that is more
constexpr int WipedShotWeight = 500;
constexpr EColorType AllColors[] = {EColorType::Blue, EColorType::Red, EColorType::Green, EColorType::Orange};

}  // namespace

std::vector<EColorType> LauncherColors::BoardColors() const {
    std::vector<EColorType> colors;
    for (const auto& [color, balls] : _colorCountDic) colors.push_back(color);
    return colors;
}

void LauncherColors::AddColor(int ball, EColorType color) {
    if (color == EColorType::None) return;
    if (size_t(ball) >= _entered.size()) _entered.resize(size_t(ball) + 1);
    const auto bit = static_cast<unsigned char>(1 << int(color));
    if (_entered[size_t(ball)] & bit) return;
    _entered[size_t(ball)] |= bit;
    _colorCountDic[color]++;
}

bool LauncherColors::RemoveColor(int ball, EColorType color) {
    if (color == EColorType::None) return true;
    int* balls = _colorCountDic.Find(color);
    if (!balls) return false;
    const auto bit = static_cast<unsigned char>(1 << int(color));
    if (size_t(ball) >= _entered.size() || !(_entered[size_t(ball)] & bit)) return true;
    _entered[size_t(ball)] &= static_cast<unsigned char>(~bit);
    if (--*balls == 0) {
        _colorCountDic.erase(color);
        ChangeRandom(color, -GetBallColorWeights(color));
    }
    return true;
}

void LauncherColors::ClearColors() {
    _colorCountDic.clear();
    _entered.clear();
}

void LauncherColors::InitWeightsDic() {
    _ballWeightsDic = {};
    for (const auto& [color, balls] : _colorCountDic) _ballWeightsDic[size_t(color)] = StartWeight;
}

EColorType LauncherColors::RandomLaunchColor() {
    const std::vector<EColorType> colors = BoardColors();
    if (colors.empty()) return AllColors[BoardRandom().Below(4)];
    if (colors.size() == 1) return colors[0];
    std::vector<int> weights;
    for (EColorType color : colors) weights.push_back(GetBallColorWeights(color));
    const EColorType drawn = colors[size_t(RandomHelper::RandomByArray(BoardRandom(), weights))];
    const int share = int(std::floor(float(GetBallColorWeights(drawn)) * 0.6f));
    ChangeRandom(drawn, -std::max(share, LeastReduction));
    return drawn;
}

void LauncherColors::ChangeRandom(EColorType color, int amount) {
    const int colors = GetSurplusColorNum();
    std::optional<int>& own = _ballWeightsDic[size_t(color)];
    if (colors < 2 || !own) return;
    if (amount < 0 && *own + amount <= LeastWeight) amount = -*own;
    *own += amount;

    const int share = amount / (colors - 1);
    int rest = amount % (colors - 1), deficit = 0;
    std::vector<int*> positive;
    for (const auto& [other, balls] : _colorCountDic) {
        if (other == color) continue;
        std::optional<int>& weight = _ballWeightsDic[size_t(other)];
        if (!weight) weight = StartWeight;
        *weight -= rest + share;
        rest = 0;
        if (*weight > 0) {
            positive.push_back(&*weight);
        } else if (*weight < 0) {
            deficit -= *weight;
            *weight = 0;
        }
    }
    if (deficit < 1 || positive.empty()) return;
    // With several colours left this takes one share more than the deficit. The levels are tuned to that.
    const int payers = std::max(int(positive.size()) - 1, 1);
    for (int* weight : positive) *weight -= deficit / payers;
    *positive[0] -= deficit % payers;
}

void LauncherColors::AdjustBallWeights(EColorType color) {
    const int weight = GetBallColorWeights(color);
    if (weight < WipedShotWeight) ChangeRandom(color, WipedShotWeight - weight);
}

EColorType LauncherColors::RandomRemoveColor() const {
    std::vector<EColorType> colors;
    for (size_t color = 0; color < _ballWeightsDic.size(); color++) {
        if (_ballWeightsDic[color]) colors.push_back(EColorType(color));
    }
    return colors.empty() ? EColorType::None : colors[size_t(BoardRandom().Below(int(colors.size())))];
}

void LauncherColors::TestCycle1000() {
    for (const EColorType color : AllColors) _ballWeightsDic[size_t(color)] = StartWeight;
    EColorType watched = RandomRemoveColor();
    for (int draw = 0; draw < 1000; draw++) {
        if (RandomLaunchColor() != watched) continue;
        ChangeRandom(watched, StartWeight - GetBallColorWeights(watched));
        watched = RandomRemoveColor();
    }
}
