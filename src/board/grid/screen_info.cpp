/*
 * Sorts each ball into lists by kind and by colour when it is added, so that later queries needn't
 * search the board. Kinds and fireflies are kept as ball ids, colours as cell indexes. The lists
 * are not updated when a ball changes; apart from the explicit colour updates they stay as they
 * are until Clear.
 */
#include "board/grid/screen_info.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/random.h"

void OneScreenInfo::Clear() {
    *this = {};
}

void OneScreenInfo::AddBall(BallBase& ball) {
    // The id set guards the lists by kind, which don't check for duplicates themselves.
    if (!_dicBallIds.insert(ball.Id()).second) {
        LogWarning("OneScreenInfo double AddBall {}!", ball.Id());
        return;
    }
    ClassifyBall(ball);
    ClassifyColor(ball);
}

void OneScreenInfo::ClassifyBall(const BallBase& ball) {
    _dicBubbles[ball.BubbleType()].push_back(ball.Id());
    if (ball.BubbleType() == BubbleType::FireFly) ClassifyFireFlyBall(ball);
}

void OneScreenInfo::ClassifyFireFlyBall(const BallBase& ball) {
    if (!ball.IsGhost()) _fireFlyInVisible.push_back(ball.Id());
}

void OneScreenInfo::ClassifyColor(const BallBase& ball) {
    if (!ball.IsCanWipe()) return;
    AddCanWipeBall(ball.ColorType(), ball.Index());
    // A two-coloured ball is listed under both colours, so its cell can be chosen for either.
    if (ball.ViceColor() != EColorType::None) AddCanWipeBall(ball.ViceColor(), ball.Index());
}

void OneScreenInfo::AddCanWipeBall(EColorType color, int index) {
    std::vector<int>& cells = _colorCanWipe[color];
    // Keeps a cell from counting twice for a colour when it is added again.
    if (std::find(cells.begin(), cells.end(), index) == cells.end()) cells.push_back(index);
}

void OneScreenInfo::RemoveCanWipeBall(EColorType color, int index) {
    // The colour's entry remains even when its last cell goes, so readers must expect empty lists.
    if (std::vector<int>* cells = _colorCanWipe.Find(color)) std::erase(*cells, index);
}

std::vector<int> OneScreenInfo::RandomFireFly3BallId() const {
    std::vector<int> ids = _fireFlyInVisible;
    const size_t count = size_t(LookRandom().Between(1, 4));
    // Also covers the empty list, so no index is drawn from a range of zero.
    if (count >= ids.size()) return ids;
    // Swapping only reorders the copy, so the ids picked are distinct.
    for (size_t i = 0; i < count; i++) std::swap(ids[i], ids[size_t(LookRandom().Below(int(ids.size())))]);
    ids.resize(count);
    return ids;
}

void MatchInfo::ClearCrash() {
    // DelayWipeElement is kept, as its elements are due only after the wipes.
    CrashWipeBalls.clear();
    ActionBalls.clear();
}

void MatchInfo::Clear() {
    ClearCrash();
    DelayWipeElement.clear();
}
