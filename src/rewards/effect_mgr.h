// Shared UI animations: panel pop-ins, tips, bounces, sparks and flying rewards. They are visual only: the caller has
// already granted or taken the items. Flights run on this component, so they outlive the popup that starts them.
// `co_await` the returned tween or add `.Then(...)`: it ends with the last landing.
#pragma once
#include <span>
#include <string>

#include "engine/clips/tween.h"
#include "foundation/prop_id.h"
#include "rewards/fly_target.h"
#include "ui/input_block.h"

class Button;
class PropView;

class EffectMgr final : public Component {
public:
    static inline Ref<EffectMgr> Instance;        // one in the home, one in a level
    static FlyTarget FindFlyTarget(PropID item);  // the item's bar or button in this scene

    // --- Small panels inside a view
    static void PopViewEffect(Ref<Node> view);
    static void CloseViewEffect(Ref<Node> view, Action callback = {});  // doesn't deactivate the node
    static void CloseTFEffect(Ref<Node> view);                          // shrinks it, then deactivates it
    // Opens a tooltip that any touch closes. `opener` is disabled while it is open.
    static void OpenTip(Ref<Node> tip, Ref<Button> opener);
    static void CloseTip(Ref<Node> tip);
    static void ShowTapLabel(Ref<Node> label, double seconds = 0.58);  // pops in, then pulses
    static void PulseTapLabel(Ref<Node> label);                        // loops, starting at full size

    // --- Bounces and sparks
    static void ParentBounce(Ref<Node> icon);
    static void ParentContinueBounces(Ref<Node> icon, double seconds);  // five bounces in `seconds`
    static void PulseTarget(Ref<Node> target, float from);              // a quick dip to `from` times its scale
    // Spawns a self-destroying particle effect at a world position. `key` is e.g. "Other/GetSparks_Medium.prefab".
    Ref<Node> CreateSparks(const std::string& key, Point position, float size = 1);

    // --- Items spent and won (coroutines that end with the last landing)
    // Copies of `from` fly to `to`, one after the other.
    Routine PlayUseStar(Ref<Node> from, Ref<Node> to, int count);  // wide arcs; the parent of `to` bounces
    Routine PlayUse(Ref<Node> from, Ref<Node> to, int count);      // slight arcs; `to` bounces
    Routine FlyStar(Ref<Node> icon);                               // the star of a won level, to its bar
    Routine RewardLifeFly(Point start, int seconds);               // unlimited lives, to the lives bar

    // --- Item views (reward_flights.cpp). A flying view is reparented out of its popup and destroyed on landing.
    // Gold becomes a coin shower, the others leave 0.1 s apart. Input is blocked until all have landed.
    Tween RunRewardsFly(std::span<const Ref<PropView>> views);
    Tween BigPropFlyToTarget(Ref<Node> prop, PropID id, int num);            // blocks input too
    Tween BigPropFlyTo(const FlyTarget& target, Ref<Node> prop, PropID id);  // the same, but not for gold
    Tween ClothesFlyTo(Ref<Node> card, double scaleTime, double flyTime);
    // Brings a reward onto the screen along a curve, growing to `scale`, with a squash from 0.5 s to 0.74 s.
    static Tween FlyOutTo(Ref<Node> prop, Point start, Point end, float scale = 1);
    static Tween FlyOutToForSprite(Ref<Node> prop, Point start, Point end, float scale, Action arrived = {});
    static Tween PropJumpOut(Ref<Node> prop, Point start, Point end, float startScale);
    // A large item with rays behind it; its child "BigRendererProp" is the item view.
    static Ref<Node> MakeBigProp(Ref<Node> parent, PropID id, int num);

    static Tween BlockDuring(Input what, Tween effect);

    void OnCreate() override { Instance = this; }

    // Not called by the game
    static Tween AppearBounce(Ref<Node> view);
    static Tween CreateBigProp(Ref<Node> parent, PropID id, int num, Point start, Point end, float startScale);
    Ref<Node> CreateBigPropTest(PropID id, int num, Action shown = {});  // drops a large item onto the screen

private:
    struct SpendStyle;
    Routine Spend(Ref<Node> from, Ref<Node> to, int count, const SpendStyle* style);
    Tween FlySpent(Ref<Node> from, Ref<Node> to, const SpendStyle& style);
    Routine Appear(Ref<Node> reward, Point at);
    Tween RunFlyEffect(Ref<PropView> view);
    Tween PlayGoldGetEffect(Ref<PropView> view, Point start);
};
