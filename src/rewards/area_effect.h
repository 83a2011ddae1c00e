// Coin showers, "+N" texts and the sparks of room building. The amounts are in the inventory already; a bar counts up
// to its real figure as the coins land. Each returned tween ends with the last landing.
#pragma once
#include <vector>

#include "engine/clips/tween.h"
#include "rewards/fly_target.h"

class TopBar;

class AreaEffect final : public Component {
public:
    static inline Ref<AreaEffect> Instance;  // one in the home, one in a level

    // From a world position to a bar's icon, in so many coins. The "PopUI" forms draw in front of popups.
    Tween PlayGoldEffect(Point start, FlyTarget icon, int amount, int coins = 8);
    Tween GoldEffectPopUI(Point start, FlyTarget icon, int amount, int coins = 8);
    Tween GoldEffectPopUINoText(Point start, FlyTarget icon, int amount, int coins = 6);
    Tween GoldEffectPopUITurnTable(Point start, FlyTarget icon, int amount, int coins = 6);  // under Cache.Freeze
    Tween PlayAttireCoinsEffect(Point start, FlyTarget icon, int amount, int coins = 8, bool isPopUI = false);
    Tween AttireCoinsEffectPopUI(Point start, FlyTarget icon, int amount, int coins = 8);
    Tween PlayOneGoldCoin(Point start, Ref<Node> icon);  // the caller changes the counter

    // The caller destroys these.
    Ref<Node> ShowFlyText(Point at, int num) { return MakeText("View/AddGoldText", at, num); }
    Ref<Node> ShowFlyTextGreen(Point at, int num) { return MakeText("View/AddGoldTextGreen", at, num); }

    // Sparks over each child of `areas`, whose scale is its size. They remove themselves; returns the first, or null.
    Ref<Node> PlayBuildSparks(Ref<Node> areas, bool isReplay = false);
    // For every piece that has a child "Sparks"; calls back once for each. False when there is none.
    bool PlayAllFinishSparks(Ref<Node> room, const Action& call = {});

    void OnCreate() override { Instance = this; }
    void OnLateFrame() override;

private:
    struct Look;
    struct Underway {
        Ref<TopBar> bar;
        int amount = 0;
    };
    Tween Shower(const Look& look, Point start, const FlyTarget& icon, int amount, int coins);
    void AddUnderway(Ref<TopBar> bar, int amount);
    Ref<Node> MakeCoin(const char* key, Point start);
    Ref<Node> MakeText(const char* key, Point at, int num);

    std::vector<Underway> _underway;  // what each bar doesn't show yet; showers may overlap
    bool _haveAmountsChanged = false;
};
