#include "rewards/fly_rewards.h"

#include <algorithm>

#include "assets/sound_base.h"
#include "engine/scene/world.h"
#include "rewards/area_effect.h"
#include "rewards/effect_mgr.h"
#include "ui/top_bar.h"

namespace {

constexpr double FlyTime = 0.5;
constexpr int PopupCoins = 6;
constexpr double CoinsTime = 1.9;  // until the last has landed

void FlyCoins(Ref<PropView> view, const char* counter, Ref<Node> mask, FlyingCoin kind) {
    const Ref<Node> icon = mask->Find(counter)->Get<TopBar>()->IconGo();
    const Ref<AreaEffect> effect = AreaEffect::Instance;
    effect->Run(effect->PlayGoldEffect(view->node->WorldPosition(), icon, view->Num(), PopupCoins, true, kind));
    view->node->SetOn(false);
}

}  // namespace

Routine FlyRewards(std::vector<Ref<PropView>> views, Ref<Node> mask) {
    double rest = FlyTime;
    for (const Ref<PropView>& view : views) {
        const bool isGold = view->Id() == PropID::Gold;
        if (isGold || view->Id() == PropID::AttireCoin) {
            isGold ? FlyCoins(view, "Top/TopNode/TopGold", mask, FlyingCoin::Gold)
                   : FlyCoins(view, "Top/TopNode/TopAttireCoin", mask, FlyingCoin::Attire);
            rest = CoinsTime;
        } else {
            Scale(view->node, 0.4f, FlyTime);
            MoveWorld(view->node, {0, -World::ScreenSize().height / 200}, FlyTime).Ease(Ease::InBack);
        }
    }
    SoundBase::Play("get_props");
    co_await Seconds(rest);
    for (const PropID id : {PropID::Gold, PropID::AttireCoin}) {  // those behind the popup
        const Ref<Node> icon = EffectMgr::PlaceOf(id);
        if (const Ref<TopBar> counter = icon ? icon->Parent()->Get<TopBar>() : nullptr) counter->UpdateNum();
    }
}
