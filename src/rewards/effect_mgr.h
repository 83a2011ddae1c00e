// Short effects that many pages share. They only show: whoever starts one has granted or taken the items already.
#pragma once
#include <string>

#include "engine/clips/tween.h"
#include "foundation/prop_id.h"

class EffectMgr final : public Component {
public:
    static inline Ref<EffectMgr> Instance;  // of the home and of the level

    // A small panel within a page comes and goes; who closes it switches it off in the callback.
    static void PopViewEffect(Ref<Node> view);
    static void CloseViewEffect(Ref<Node> view, Action callback = {});
    // The same for a tip that any touch closes again. `opener` rests meanwhile.
    static void OpenTip(Ref<Node> tip, Ref<class Button> opener);

    // So many copies of `from` fly one after the other to what they pay for. For co_await: over when the last has
    // landed.
    Routine PlayUseStar(Ref<Node> from, Ref<Node> to, int count);
    static Point RewardStart();  // in the world, of what was won
    // The star that was won pops in and flies to its counter. For co_await: over when it has landed.
    Routine FlyStar(Ref<Node> icon);
    // Endless lives, with their time, to the icon of their counter.
    Routine RewardLifeFly(Ref<Node> icon, Point start, int seconds);
    static void Bounce(Ref<Node> counter);  // something has landed on it
    // Goes away by itself. `key` as in "Other/GetSparks_Medium.prefab"; a place in the world.
    Ref<Node> CreateSparks(const std::string& key, Point position);

    void OnCreate() override { Instance = this; }

private:
    Routine Appear(Ref<Node> reward, Point at);
    Tween FlySpentStar(Ref<Node> from, Ref<Node> to);
};
