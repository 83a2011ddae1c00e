// Coin showers, "+N" texts and the sparks of room building. The amounts are already in the inventory; a counter bar
// counts up to its real value as the coins land. Each returned tween ends with the last landing.
#pragma once
#include <vector>

#include "engine/clips/tween.h"
#include "rewards/fly_target.h"

class TopBar;

class AreaEffect final : public Component {
public:
    static inline Ref<AreaEffect> Instance;  // one in the home, one in a level

    // Flies `coins` coins from a world position to a bar's icon. The "PopUI" variants draw in front of popups.
    Tween PlayGoldEffect(Point start, FlyTarget icon, int amount, int coins = 8);
    Tween GoldEffectPopUI(Point start, FlyTarget icon, int amount, int coins = 8);
    Tween GoldEffectPopUINoText(Point start, FlyTarget icon, int amount, int coins = 6);
    Tween GoldEffectPopUITurnTable(Point start, FlyTarget icon, int amount, int coins = 6);  // blocks buttons
    Tween PlayAttireCoinsEffect(Point start, FlyTarget icon, int amount, int coins = 8, bool isPopUI = false);
    Tween AttireCoinsEffectPopUI(Point start, FlyTarget icon, int amount, int coins = 8);
    Tween PlayOneGoldCoin(Point start, Ref<Node> icon);  // the caller changes the counter

    bool AreCoinsFlying() const;

    // The caller destroys these.
    Ref<Node> ShowFlyText(Point at, int num) { return MakeText("View/AddGoldText", at, num); }
    Ref<Node> ShowFlyTextGreen(Point at, int num) { return MakeText("View/AddGoldTextGreen", at, num); }

    // Sparks over each child of `areas`, whose scale is its size. They remove themselves. Returns those of the first
    // child; null if a replay skips that child, which it does when it is named "Ignore".
    Ref<Node> PlayBuildSparks(Ref<Node> areas, bool isReplay = false);
    // Plays sparks on every piece with a child "Sparks" and calls back once for each. Returns false if there are no
    // sparks.
    bool PlayAllFinishSparks(Ref<Node> room, const Action& call = {});

    void OnCreate() override { Instance = this; }
    void OnLateFrame() override;

private:
    struct Look;
    Tween Shower(const Look& look, Point start, const FlyTarget& icon, int amount, int coins);
    void AddInFlight(Ref<TopBar> bar, int amount);
    Ref<Node> MakeCoin(const char* key, Point start);
    Ref<Node> MakeText(const char* key, Point at, int num);

    std::vector<Ref<TopBar>> _changedBars;  // to be updated late in this frame
    std::vector<Tween> _showers;
};
