// Cache of the balls on screen by id, kind and colour (OneScreenInfo), and a round's pending hits (MatchInfo).
#pragma once
#include <vector>

#include "board/pieces/ball_base.h"
#include "engine/base/ordered_map.h"

class OneScreenInfo {
public:
    void Clear();
    void AddBall(BallBase& ball);
    // The cells from which the rainbow ball's colour is chosen. A helmet updates them as it opens and closes.
    void AddCanWipeBall(EColorType color, int index);
    void RemoveCanWipeBall(EColorType color, int index);

    const OrderedMap<EColorType, std::vector<int>>& ColorCanWipe() const { return _colorCanWipe; }
    std::vector<int> RandomFireFly3BallId() const;  // one to three random visible fireflies, for the idle animation

    // Not called by the game
    bool HasBallById(int id) const { return _dicBallIds.contains(id); }
    bool HasBallByType(BubbleType type) const { return _dicBubbles.contains(type); }
    const std::vector<int>* GetBallsByType(BubbleType type) const { return _dicBubbles.Find(type); }

private:
    void ClassifyBall(const BallBase& ball);
    void ClassifyFireFlyBall(const BallBase& ball);
    void ClassifyColor(const BallBase& ball);

    OrderedSet<int> _dicBallIds;
    OrderedMap<EColorType, std::vector<int>> _colorCanWipe;
    OrderedMap<BubbleType, std::vector<int>> _dicBubbles;
    std::vector<int> _fireFlyInVisible;
};

// Ids of balls hit in this round: those that lose an element after the wipes, those whose skill the landing triggered,
// and those whose elements reacted to it.
struct MatchInfo {
    OrderedSet<int> DelayWipeElement, CrashWipeBalls, ActionBalls;

    void AddDelayWipeElement(int id) { DelayWipeElement.insert(id); }
    void AddCrashWipeBall(int id) { CrashWipeBalls.insert(id); }
    void AddActionBall(int id) { ActionBalls.insert(id); }
    void ClearCrash();
    void Clear();
};
