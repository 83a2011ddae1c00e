#include "rewards/fly_rewards.h"

#include <cmath>

#include "assets/sound_base.h"
#include "engine/scene/world.h"
#include "foundation/cache.h"
#include "foundation/neighbours.h"
#include "rewards/area_effect.h"
#include "rewards/effect_mgr.h"
#include "ui/top_bar.h"

namespace {

constexpr double FlyTime = 0.5;
constexpr int PopupCoins = 6;
constexpr double CoinsTime = 1.9;  // until the last has landed

bool IsGold(PropID id) {
    return id == PropID::Gold || id == PropID::HandfulGold || id == PropID::BigGold;
}

// Gold and buttons have one there.
Ref<TopBar> CounterOf(PropID id, Ref<Node> mask) {
    const char* name = IsGold(id)                 ? "Top/TopNode/TopGold"
                       : id == PropID::AttireCoin ? "Top/TopNode/TopAttireCoin"
                                                  : nullptr;
    return name ? mask->Find(name)->Get<TopBar>() : nullptr;
}

void FlyCoins(Ref<PropView> view, Ref<Node> icon) {
    const FlyingCoin kind = IsGold(view->Id()) ? FlyingCoin::Gold : FlyingCoin::Attire;
    const Ref<AreaEffect> effect = AreaEffect::Instance;
    effect->Run(effect->PlayGoldEffect(view->node->WorldPosition(), icon, view->Num(), PopupCoins, true, kind));
    view->node->SetOn(false);
}

// Whether a place of the world lies on the screen.
bool IsVisible(Point at) {
    const Size screen = World::ScreenSize();
    return std::abs(at.x) < screen.width / 200 && std::abs(at.y) < screen.height / 200;
}

}  // namespace

void ShowCounters(Ref<BaseView> popup, const std::vector<Ref<PropView>>& views, bool isGranted) {
    for (const Ref<PropView>& view : views) {
        const Ref<TopBar> counter = CounterOf(view->Id(), popup->PopMask);
        if (!counter) continue;
        IsGold(view->Id()) ? popup->ShowGoldBar() : popup->ShowAttireBar();
        if (isGranted) counter->SetNum(counter->GetNum() - view->Num());
    }
}

Tween FlyToPlace(Ref<Node> thing, PropID id) {
    const Ref<Node> place = AskNeighbours().flightTarget(id);
    const bool isSeen = place && place->IsActive() && IsVisible(place->WorldPosition());
    const Point end = isSeen ? place->WorldPosition() : Point{0, -World::ScreenSize().height / 200};
    Scale(thing, 0.4f, FlyTime);
    return MoveWorld(thing, end, FlyTime).Ease(Ease::InBack);
}

Routine FlyRewards(std::vector<Ref<PropView>> views, Ref<Node> mask) {
    double rest = FlyTime;
    for (const Ref<PropView>& view : views) {
        if (const Ref<TopBar> counter = CounterOf(view->Id(), mask)) {
            FlyCoins(view, counter->IconGo());
            rest = CoinsTime;
        } else {
            FlyToPlace(view->node, view->Id());
        }
    }
    SoundBase::Play("get_props");
    co_await Seconds(rest);
    if (Cache.IsGameScene()) co_return;
    for (const PropID id : {PropID::Gold, PropID::AttireCoin}) {  // those of the home, behind the popup
        const Ref<Node> icon = AskNeighbours().flightTarget(id);
        if (const Ref<TopBar> counter = icon ? icon->Parent()->Get<TopBar>() : nullptr) counter->UpdateNum();
    }
}
