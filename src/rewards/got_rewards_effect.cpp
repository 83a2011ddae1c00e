#include "rewards/got_rewards_effect.h"

#include <array>

#include "assets/sound_base.h"
#include "core/event_bus.h"
#include "core/log_help.h"
#include "engine/assets/assets.h"
#include "engine/graphics/image.h"
#include "engine/graphics/shapes.h"
#include "engine/scene/operation.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "engine/text/text.h"
#include "foundation/cache.h"
#include "foundation/tables/config_mgr.h"
#include "inventory/prop_classify.h"
#include "inventory/prop_conf.h"
#include "rewards/area_effect.h"
#include "rewards/effect_mgr.h"
#include "rewards/prop_view.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/top_energy_bar.h"

namespace {

constexpr double BlockSeconds = 5, LifeWaits = 0.5, ItemsWait = 1.5, AloneWaits = 0.5, PairGap = 0.1, ItemFlyTime = 0.8;

// Where the items pop up, around the middle of the screen, and the order in which they leave.
constexpr std::array<Point, 10> ItemPositions = {{{-8.4f, -74.5f},
                                                  {110, -31.9f},
                                                  {-132, -13.9f},
                                                  {99, 154},
                                                  {-124, 149},
                                                  {-13.5f, 239},
                                                  {-284, 139},
                                                  {282, 139},
                                                  {-292, -59},
                                                  {273, -59}}};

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

void RecordEffect(std::string_view name) {
    LogHelp::LogDebug(LogLabel::System, "RecordEffect {}", name);
}

// One item of the reward animation. Its clip calls OnNextProp once it has popped in.
class PropEffectCtrl final : public Component {
public:
    void SetProp(PropID id, int num) {
        const Picture picture = PropView::SmallPicture(id);
        _icon->SetPicture(picture);
        _shadow->SetPicture(picture);
        const PropType type = ConfigMgr::Get<PropConf>().GetPropType(id);
        const bool isTimed = type == PropType::LimitTime || type == PropType::InfiniteProp;
        const Ref<Node> amount = !isTimed ? _num : type == PropType::LimitTime ? _timeLimit : _limit;
        amount->SetOn(true);
        (isTimed ? amount->Find("Time") : amount)
            ->Get<Text>()
            ->SetText(isTimed ? RoughDurationText(num) : "x" + std::to_string(num));
    }
    void OnNextProp() { hasAppeared = true; }
    bool hasAppeared = false;

private:
    Part<Image> _icon{this, "Icon"}, _shadow{this, "Shadow"};
    Part<Node> _num{this, "Icon/Num"}, _timeLimit{this, "Icon/TimeLimit"}, _limit{this, "Icon/Limit"};
};

const Registered<GotRewardsEffect> GotRewardsEffectClass("GotRewardsEffect");
const Registered<PropEffectCtrl> PropEffectCtrlClass("PropEffectCtrl");
const Operation<PropEffectCtrl> OnNextProp("OnNextProp", &PropEffectCtrl::OnNextProp);

}  // namespace

void GotRewardsEffect::OnCreate() {
    Instance = this;
}

Ref<Node> GotRewardsEffect::GetUIEffectCanvas() const {
    if (const Ref<Node> canvas = World::FindTagged("UIEffectCanvas")) return canvas;
    LogError("not find UIEffectCanvas");
    return UIMgr::Instance->node;
}

Point GotRewardsEffect::Anchor(const char* name) const {
    const Ref<Node> anchor = GetUIEffectCanvas()->Find(name);
    return anchor ? anchor->WorldPosition() : Point();
}

std::vector<Point> GotRewardsEffect::GetTurntableLinePos() const {
    const Ref<Node> line = GetUIEffectCanvas()->Find("TurnTableLine");
    if (!line) return {};
    std::vector<Point> points = line->Get<Line>()->fields.points;
    for (Point& point : points) point = line->WorldPosition() + point / 100;
    return points;
}

void GotRewardsEffect::MainShowRewards(int gold, const RewardList& rewards, Action done) {
    _ended.Add(std::move(done));
    MainShowRewards(gold, rewards, GetRewardGoldPos());
}

void GotRewardsEffect::MainShowRewards(int gold, const RewardList& rewards, Point goldPos) {
    Run(Show(gold, rewards, goldPos));
}

void GotRewardsEffect::MainShowRewardsByProps(const std::vector<Prop>& rewards, Action done) {
    MainShowRewards(PropClassify(rewards).CoinsCount, ToRewards(rewards), std::move(done));
}

Tween GotRewardsEffect::GoldMainShow(int gold, Point goldPos) {
    const FlyTarget icon = gold > 0 ? EffectMgr::FindFlyTarget(PropID::Gold) : FlyTarget();
    if (!icon) return Wait(this, 0);
    if (_popupStart) return AreaEffect::Instance->GoldEffectPopUINoText(*_popupStart, icon, gold);
    return AreaEffect::Instance->PlayGoldEffect(goldPos, icon, gold);
}

Routine GotRewardsEffect::Show(int gold, RewardList rewards, Point goldPos) {
    const PropClassify sorted(rewards);
    _playingCount++;
    _blockingCount++;
    const Tween watchdog =
        EffectMgr::BlockDuring(Input::Touches, Wait(this, BlockSeconds).Then(this, [this] { _blockingCount--; }));

    Tween coins;
    if (gold > 0) {
        coins = GoldMainShow(gold, goldPos);
        RecordEffect("gold");
    }
    const std::optional<Point> popup = std::exchange(_popupStart, {});
    RoutineHandle life;
    if (sorted.HasUnlimitedLife()) life = Run(ShowLife(sorted.UnlimitedLifeTime, popup.value_or(Point())));
    if (!sorted.Props.empty()) {
        if (gold > 0) co_await Seconds(ItemsWait);
        co_await ShowItems(sorted.Props, popup);
    }
    if (life) co_await life;
    if (coins) co_await coins;
    watchdog.Finish();
    if (--_playingCount == 0) OnAllLanded();
}

void GotRewardsEffect::OnAllLanded() {
    if (Cache.IsGameScene()) {
        UIMgr::Instance->ResumePopStack();
        EnumEvent::Dispatch(EventDefine::PropAddInGame);
    }
    std::exchange(_ended, {})();
}

Routine GotRewardsEffect::ShowLife(int seconds, Point start) {
    const FlyTarget icon = EffectMgr::FindFlyTarget(PropID::InfiniteLife);
    if (const Ref<TopEnergyBar> bar = icon ? icon.node->GetAbove<TopEnergyBar>() : nullptr) bar->CloseChange();
    co_await Seconds(LifeWaits);
    RecordEffect("life");
    co_await EffectMgr::Instance->RewardLifeFly(start, seconds);
}

Routine GotRewardsEffect::ShowItems(std::vector<Prop> items, std::optional<Point> start) {
    items.resize(std::min(items.size(), ItemPositions.size()));
    std::vector<Ref<Node>> shown;
    for (size_t i = 0; i < items.size(); i++) {
        const Ref<Node> item = Assets::Make("View/PropObject", node);
        if (!item) {
            LogError("EffectException!!!");
            co_return;
        }
        item->SetName("P" + std::to_string(i));
        item->SetPosition(ItemPositions[i]);
        if (start) item->SetWorldPosition(*start);
        const Ref<PropEffectCtrl> view = item->Get<PropEffectCtrl>();
        view->SetProp(items[i].Id, items[i].Num);
        RecordEffect("prop" + std::to_string(i));
        co_await Until([&] { return !view || view->hasAppeared; });
        shown.push_back(item);
    }
    if (items.size() == 1) co_await Seconds(AloneWaits);
    Tween last;
    int launched = 0;
    for (const int i : GetFlyQueue(items.size())) {
        last = FlyItem(shown[size_t(i)], items[size_t(i)].Id);
        if (launched++ % 2 == 0) {
            co_await Seconds(PairGap);
        } else {
            co_await NextFrame();
        }
    }
    co_await last;
}

Tween GotRewardsEffect::FlyItem(Ref<Node> item, PropID id) {
    const Ref<Node> icon = item->Find("Icon"), shadow = item->Find("Shadow");
    // In this animation only skills have a button of their own; other items share the level or pause button.
    const bool isSkill = id >= PropID::RocketGun && id <= PropID::Whirlwind;
    const FlyTarget target = EffectMgr::FindFlyTarget(isSkill ? id : PropID::None);
    const Point end = target.position;
    constexpr double Behind = 0.01;
    MoveWorld(shadow, end, ItemFlyTime - Behind).Delay(Behind).Ease(Ease::InBack);
    Scale(shadow, 0.9f, ItemFlyTime - Behind).Delay(Behind).Ease(Ease::InBack);
    Scale(icon, 0.9f, ItemFlyTime).Ease(Ease::InBack);
    return MoveWorld(icon, end, ItemFlyTime).Ease(Ease::InBack).Then(this, [item, target] {
        item->Destroy();
        SoundBase::Play("get_props");
        if (!target) return;
        EffectMgr::PulseTarget(target.node, 0.9f);
        EffectMgr::Instance->CreateSparks("Other/GetSparks_Tiny_Prop.prefab", target.position);
    });
}

bool AreRewardsFlying() {
    return (GotRewardsEffect::Instance && GotRewardsEffect::Instance->InPlaying()) ||
           (AreaEffect::Instance && AreaEffect::Instance->AreCoinsFlying());
}
