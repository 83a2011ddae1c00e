// Coins on their way to a counter, which counts up as they land. The inventory has them already.
#pragma once
#include "engine/clips/tween.h"

enum class FlyingCoin { Gold, Attire };

class AreaEffect final : public Component {
public:
    static inline Ref<AreaEffect> Instance;  // of the home and of the level

    // From a place of the world to a counter's icon, in so many pieces. For co_await: over when the last has landed.
    // With a `popup`, in front of it.
    Routine PlayGoldEffect(Point start, Ref<Node> icon, int amount, int coins = 8, bool popup = false,
                           FlyingCoin kind = FlyingCoin::Gold);
    Tween PlayOneGoldCoin(Point start, Ref<Node> icon);  // for a counter that its caller changes

    void OnCreate() override { Instance = this; }

private:
    Ref<Node> MakeCoin(const char* key, Point start);
    Tween FlyCoin(const char* key, Point start, Ref<Node> icon, int share);
};
