// Helpers for ball colours and kinds, shared by rules and views.
#pragma once
#include "board/pieces/ball_types.h"

struct BubbleFactory {
    // The index of a colour in tables of effects
    static constexpr int TypeToIndex(EColorType color) {
        switch (color) {
            case EColorType::Red:
                return 0;
            case EColorType::Green:
                return 1;
            case EColorType::Orange:
                return 2;
            case EColorType::Blue:
                return 3;
            case EColorType::None:
                return 4;
        }
        return -1;
    }

    // Kinds that act at the end of every round
    static constexpr bool IsRoundEndBall(BubbleType type) { return type == BubbleType::RoundRandom; }
};
