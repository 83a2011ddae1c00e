// The effect layer in front of all popups, and the curved flights that bring one icon across it to its bar. Each
// returned tween ends with the landing.
#pragma once
#include "engine/clips/tween.h"
#include "rewards/fly_target.h"

class PopUIEffect final : public Component {
public:
    static inline Ref<PopUIEffect> Instance;  // one in the home, one in a level

    // A heart flies from `source` to the icon of a lives bar, which keeps its old figure until then. The top view is
    // frozen meanwhile. The caller has added the lives, so none is lost if the game ends in mid-flight.
    Tween GetEnergyFly(Ref<Node> source, Ref<Node> icon);

    // These take the item view out of its popup and destroy it on landing. Cache.Freeze holds until the burst ends.
    Tween GetLifeFly(Ref<Node> prop, FlyTarget target);            // shrinks on its way, with a shadow
    Tween GetLifeFlySmallIcon(Ref<Node> prop, FlyTarget target);   // swells first, with a shadow
    Tween GetPropFlyInTreasure(Ref<Node> prop, FlyTarget target);  // swells first

    Tween FreezeDuring(Tween effect);  // holds Cache.Freeze until the last of such effects has ended

    void OnCreate() override { Instance = this; }
    void OnDestroy() override;

private:
    struct Style;
    Tween FlyProp(Ref<Node> prop, const FlyTarget& target, const Style& style);
    Tween Fly(Ref<Node> icon, const FlyTarget& target, const Style& style);
    Ref<Node> MakeShadow(Ref<Node> icon);
    void Freeze();
    void Unfreeze();

    int _freezes = 0;
};
