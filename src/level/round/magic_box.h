// Win-streak bonus (the treat tin): drops in before the first shot and throws bonus balls, more for a longer streak.
// One of them is always a rainbow ball.
#pragma once
#include "engine/base/delegate.h"
#include "engine/graphics/image.h"
#include "engine/scene/component.h"
#include "engine/scene/part.h"
#include "foundation/saves/user_module.h"

class MagicBox : public Component {
public:
    static constexpr int MoreBalls = 3;  // added to the launcher by the tin of the longest streak
    static constexpr int Replacements[UserModule::MaxWinStreak + 1] = {0, 0, 3, 4, 4};  // bonus balls, by streak
    void ShowMagicBox(int winStreak, Action then);  // `then` runs when the rainbow ball lands in the cup

private:
    Routine Show(int winStreak);
    Ref<Node> Treat(size_t index) const;  // the node thrown to the cell with this index in the list
    void ThrowReplacement(size_t index, int cell);
    void ThrowIntoCup(const char* name, float side, Action then);

    Part<Sprite> _body{this, "root/Box_body"}, _cap{this, "root/Cap"}, _hole{this, "root/Box_body/Hole"};
    Action _onRainBallLanded;
};
