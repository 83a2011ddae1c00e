// The treat tin of a win streak: falls onto the board before the first shot and throws its treats, the longer the
// streak the more. A rainbow ball is always among them.
#pragma once
#include "engine/base/delegate.h"
#include "engine/scene/component.h"

class MagicBox : public Component {
public:
    static constexpr int LongestStreak = 4;
    void ShowMagicBox(int winStreak, Action then);  // play begins when the rainbow ball lies in the cup

private:
    Routine Show(int winStreak);
    Ref<Node> Treat(size_t place) const;  // that becomes the ball of this place in the list of cells
    void ThrowReplacement(size_t place, int cell);
    void ThrowIntoCup(const char* name, float side, Action then);

    Action _onRainBallLanded;
};
