// The effect layer in front of all popups. Flies single icons along a curve to their bars; each returned tween ends
// with the landing.
#pragma once
#include "engine/clips/tween.h"
#include "rewards/fly_target.h"

class PopUIEffect final : public Component {
public:
    static inline Ref<PopUIEffect> Instance;  // one in the home, one in a level

    // Flies a heart from `source` to the icon of a lives bar, which keeps its old value until then. The top popup is
    // frozen meanwhile. The caller has already added the lives, so quitting in mid-flight loses nothing.
    Tween GetEnergyFly(Ref<Node> source, Ref<Node> icon);

    // These reparent the item view out of its popup and destroy it on landing. Buttons are blocked until the burst
    // ends.
    Tween GetLifeFlySmallIcon(Ref<Node> prop, FlyTarget target);   // swells first, with a shadow
    Tween GetPropFlyInTreasure(Ref<Node> prop, FlyTarget target);  // swells first

    void OnCreate() override { Instance = this; }

    // Not called by the game
    Tween GetLifeFly(Ref<Node> prop, FlyTarget target);  // shrinks on its way, with a shadow

private:
    struct Style;
    Tween FlyProp(Ref<Node> prop, const FlyTarget& target, const Style& style);
    Tween Fly(Ref<Node> icon, const FlyTarget& target, const Style& style);
    Ref<Node> MakeShadow(Ref<Node> icon);
};
