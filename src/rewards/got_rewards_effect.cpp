#include "rewards/got_rewards_effect.h"

#include <array>

#include "assets/animation_controller.h"
#include "assets/sound_base.h"
#include "core/event_bus.h"
#include "engine/assets/assets.h"
#include "engine/graphics/image.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/cache.h"
#include "foundation/config_mgr.h"
#include "foundation/neighbours.h"
#include "rewards/area_effect.h"
#include "rewards/effect_mgr.h"
#include "rewards/prop_classify.h"
#include "rewards/prop_conf.h"
#include "rewards/prop_view.h"
#include "ui/top_bar.h"
#include "ui/top_energy_bar.h"
#include "ui/ui_mgr.h"

namespace {

constexpr double LifeWaits = 0.5, ItemsWait = 1.5, AloneWaits = 0.5, PairGap = 0.1, FlyTime = 0.8;

// Where the items pop up, around the middle of the screen, and the order in which they leave.
constexpr std::array<Point, 10> Places = {{{-8.4f, -74.5f},
                                           {110, -31.9f},
                                           {-132, -13.9f},
                                           {99, 154},
                                           {-124, 149},
                                           {-13.5f, 239},
                                           {-284, 139},
                                           {282, 139},
                                           {-292, -59},
                                           {273, -59}}};
constexpr float Spread = 1.25f;  // so that they don't cover each other
std::vector<int> GetFlyQueue(size_t count) {
    switch (count) {
        case 1:
            return {0};
        case 2:
            return {0, 1};
        case 3:
            return {1, 0, 2};
        case 4:
            return {1, 2, 0, 3};
        case 5:
            return {2, 3, 1, 0, 4};
        default: {
            std::vector<int> order = {2, 3, 0, 5, 1, 4, 6, 7, 8, 9};
            order.resize(count);
            return order;
        }
    }
}

// One thing of the show. Its clip tells when it has appeared.
class PropEffectCtrl final : public Component {
public:
    void SetProp(PropID id, int num) {
        const Picture picture = PropView::SmallPicture(id);
        for (const char* each : {"Icon", "Shadow"}) node->Find(each)->Get<Image>()->SetPicture(picture);
        const PropType type = ConfigMgr::Get<PropConf>().GetPropType(id);
        const bool isTimed = type == PropType::LimitTime || type == PropType::InfiniteProp;
        const Ref<Node> amount = node->Find(isTimed ? "Icon/Limit" : "Icon/Num");
        amount->SetOn(true);
        (isTimed ? amount->Find("Time") : amount)
            ->Get<Text>()
            ->SetText(isTimed ? RewardTime(num) : "x" + std::to_string(num));
    }
    void OnNextProp() { hasAppeared = true; }
    bool hasAppeared = false;
};

const Registered<GotRewardsEffect> GotRewardsEffectClass("GotRewardsEffect");
const Registered<PropEffectCtrl> PropEffectCtrlClass("PropEffectCtrl");
const Operation<PropEffectCtrl> OnNextProp("OnNextProp", &PropEffectCtrl::OnNextProp);

}  // namespace

void GotRewardsEffect::OnCreate() {
    Instance = this;
}

void GotRewardsEffect::MainShowRewards(int gold, const std::vector<int>& rewards, Action done) {
    Run(Show(gold, rewards, std::make_shared<Action>(std::move(done))));
}

void GotRewardsEffect::MainShowRewardsByProps(const std::vector<Prop>& rewards, Action done) {
    const PropClassify sorted(rewards);
    std::vector<int> others;
    for (const Prop& prop : sorted.Props) others.insert(others.end(), {int(prop.Id), prop.Num});
    if (sorted.HasUnlimitedLife()) others.insert(others.end(), {int(PropID::InfiniteLife), sorted.UnlimitedLifeTime});
    MainShowRewards(sorted.CoinsCount, others, std::move(done));
}

Routine GotRewardsEffect::Show(int gold, std::vector<int> rewards, std::shared_ptr<Action> done) {
    const PropClassify sorted(rewards);
    const std::optional<Point> popup = std::exchange(_popup, {});
    _playing++;
    TouchBlock block = BlockTouches();

    std::vector<RoutineHandle> shows;
    const Ref<Node> counter = gold > 0 ? AskNeighbours().flightTarget(PropID::Gold) : nullptr;
    if (counter) {
        if (const Ref<TopBar> bar = counter->Parent()->Get<TopBar>()) bar->SetNum(bar->GetNum() - gold);
        const Point start = popup.value_or(EffectMgr::RewardStart());
        shows.push_back(Run(AreaEffect::Instance->PlayGoldEffect(start, counter, gold, popup ? 6 : 8, bool(popup))));
    }
    if (sorted.HasUnlimitedLife()) {
        shows.push_back(Run(ShowLife(sorted.UnlimitedLifeTime, popup.value_or(Point()))));
    }
    if (!sorted.Props.empty()) {
        if (counter) co_await Seconds(ItemsWait);
        shows.push_back(Run(ShowItems(sorted.Props, popup)));
    }
    for (const RoutineHandle& show : shows) {
        if (show) co_await show;
    }

    block.Release();
    _playing--;
    if (Cache.IsGameScene()) {
        UIMgr::Instance->ResumePopStack();
        EnumEvent::Dispatch(EventDefine::PropAddInGame);
    }
    (*done)();
}

Routine GotRewardsEffect::ShowLife(int seconds, Point start) {
    const Ref<Node> icon = AskNeighbours().flightTarget(PropID::InfiniteLife);
    if (!icon) co_return;
    const Ref<TopEnergyBar> bar = icon->Parent()->Get<TopEnergyBar>();
    if (bar) bar->CloseChange();
    co_await Seconds(LifeWaits);
    co_await EffectMgr::Instance->RewardLifeFly(icon, start, seconds);
    if (bar) bar->Init();
}

Routine GotRewardsEffect::ShowItems(std::vector<Prop> items, std::optional<Point> start) {
    items.resize(std::min(items.size(), Places.size()));
    std::vector<Ref<Node>> shown;
    for (size_t i = 0; i < items.size(); i++) {
        const Ref<Node> item = Assets::Make("View/PropObject", node);
        item->SetName("P" + std::to_string(i));
        item->SetPosition(Places[i] * Spread);
        if (start) item->SetWorldPosition(*start);
        const Ref<PropEffectCtrl> view = item->Get<PropEffectCtrl>();
        view->SetProp(items[i].Id, items[i].Num);
        co_await Until([&] { return !view || view->hasAppeared; });
        shown.push_back(item);
    }
    if (items.size() == 1) co_await Seconds(AloneWaits);
    Tween last;
    int place = 0;
    for (const int i : GetFlyQueue(items.size())) {
        last = FlyItem(shown[size_t(i)], items[size_t(i)].Id);
        if (place++ % 2 == 0) {
            co_await Seconds(PairGap);
        } else {
            co_await NextFrame();
        }
    }
    co_await last;
}

Tween GotRewardsEffect::FlyItem(Ref<Node> item, PropID id) {
    const Ref<Node> place = AskNeighbours().flightTarget(id), icon = item->Find("Icon"), shadow = item->Find("Shadow");
    const Point end = place ? place->WorldPosition() : Point();
    constexpr double Behind = 0.01;
    MoveWorld(shadow, end, FlyTime - Behind).Delay(Behind).Ease(Ease::InBack);
    Scale(shadow, 0.9f, FlyTime - Behind).Delay(Behind).Ease(Ease::InBack);
    Scale(icon, 0.9f, FlyTime).Ease(Ease::InBack);
    return MoveWorld(icon, end, FlyTime).Ease(Ease::InBack).Then(this, [item, place] {
        item->Destroy();
        SoundBase::Play("get_props");
        if (!place) return;
        place->SetScale(0.9f);
        Scale(place, 1, 0.05).Ease(Ease::OutBack);
        EffectMgr::Instance->CreateSparks("Other/GetSparks_Tiny_Prop.prefab", place->WorldPosition());
    });
}
