// Reward flights of EffectMgr: item views fly out of popups to their bars, or onto the screen.
#include "assets/sound_base.h"
#include "core/event_bus.h"
#include "engine/assets/assets.h"
#include "rewards/area_effect.h"
#include "rewards/effect_mgr.h"
#include "rewards/got_rewards_effect.h"
#include "rewards/neighbours.h"
#include "rewards/prop_view.h"
#include "ui/input_block.h"
#include "ui/widgets/top_energy_bar.h"

namespace {

constexpr double FlyTime = 0.5, Stagger = 0.1;
constexpr char MediumSparks[] = "Other/GetSparks_Medium.prefab", ItemSparks[] = "Other/GetSparks_Tiny_Prop.prefab";

bool IsLife(PropID id) {
    return id == PropID::Life || id == PropID::InfiniteLife;
}

// The lives bar keeps its old value until the flight ends.
Tween HoldLivesBar(Tween flight, const FlyTarget& target) {
    const Ref<TopEnergyBar> bar = target.node->GetAbove<TopEnergyBar>();
    if (!bar) return flight;
    bar->CloseChange();
    return flight.Then(bar.Get(), &TopEnergyBar::Init);
}

Tween SquashAfter(Tween flight, Ref<Node> prop, float scale, Point flat, Point tall) {
    constexpr double Step = 0.08;
    return Sequence(prop)
        .Append(flight.Ease(Ease::OutFlash))
        .Join(Scale(prop, scale, FlyTime))
        .Append(Scale(prop, flat * scale, Step).Ease(Ease::InOutSine))
        .Append(Scale(prop, tall * scale, Step).Ease(Ease::InOutSine))
        .Append(Scale(prop, scale, Step).Ease(Ease::InOutQuad));
}

}  // namespace

FlyTarget EffectMgr::FindFlyTarget(PropID item) {
    return Neighbours::flightTarget(item);
}

Tween EffectMgr::BlockDuring(Input what, Tween effect) {
    return effect.Then([block = Block(what)]() mutable { block.Release(); });
}

// --- To the bars

Tween EffectMgr::RunRewardsFly(std::span<const Ref<PropView>> views) {
    // A grid layout reflows when a slot leaves it, so read all positions first.
    std::vector<Point> starts;
    for (const Ref<PropView>& view : views) starts.push_back(view ? view->node->WorldPosition() : Point());
    const Tween all = Sequence(this);
    for (size_t i = 0; i < views.size(); i++) {
        const Ref<PropView> view = views[i];
        if (!view || view->Num() < 1 || !FindFlyTarget(view->Id())) continue;
        if (IsGold(view->Id())) {
            all.Insert(0, PlayGoldGetEffect(view, starts[i]));
            continue;
        }
        view->node->SetParent(node, Keep::World);
        view->node->SetWorldPosition(starts[i]);
        all.Insert(Stagger * double(i), RunFlyEffect(view));
    }
    return BlockDuring(Input::Touches, all);
}

Tween EffectMgr::PlayGoldGetEffect(Ref<PropView> view, Point start) {
    const int gold = view->Num();
    const bool isWorld = view->IsWorld();
    view->node->Destroy();
    if (!isWorld) return GotRewardsEffect::Instance->GoldMainShow(gold, start);
    return AreaEffect::Instance->PlayGoldEffect(start, FindFlyTarget(PropID::Gold), gold).Then([] {
        EnumEvent::Dispatch(EventDefine::UIGoldFlyEnd);
    });
}

Tween EffectMgr::RunFlyEffect(Ref<PropView> view) {
    const FlyTarget target = FindFlyTarget(view->Id());
    const Tween flight = MoveWorld(view->node, target.position, FlyTime).Ease(Ease::InBack);
    flight.Then(this, [this, view, target] {
        const bool isLife = IsLife(view->Id()), isWorld = view->IsWorld();
        view->node->Destroy();
        SoundBase::Play("get_props");
        CreateSparks(isLife ? MediumSparks : isWorld ? "Other/GetSparks_Large.prefab" : ItemSparks, target.position);
        if (!target) return;
        if (isLife) return ParentBounce(target.node);
        PulseTarget(target.node, 0.8f);
    });
    return HoldLivesBar(flight, target);
}

Tween EffectMgr::BigPropFlyToTarget(Ref<Node> prop, PropID id, int num) {
    if (IsGold(id)) {
        GotRewardsEffect::Instance->GoldMainShow(num, prop->WorldPosition());
        prop->SetOn(false);
        return BlockDuring(Input::Touches, Wait(this, 1.5));
    }
    return BigPropFlyTo(FindFlyTarget(id), prop, id);
}

Tween EffectMgr::BigPropFlyTo(const FlyTarget& target, Ref<Node> prop, PropID id) {
    if (!target) return Wait(this, 0);
    if (const Ref<Node> light = prop->Find("LightBg")) light->SetOn(false);
    prop->SetParent(node, Keep::World);
    const Tween flight = Sequence(this)
                             .Insert(0, MoveWorld(prop, target.position, FlyTime).Ease(Ease::InBack))
                             .Insert(0.3, Scale(prop, 0.8f, 0.2))
                             .Then(this, [this, prop, id, target] {
                                 prop->Destroy();
                                 SoundBase::Play("get_props");
                                 CreateSparks(ItemSparks, target.position);
                                 if (!target) return;
                                 if (IsLife(id)) return ParentBounce(target.node);
                                 PulseTarget(target.node, 0.9f);
                             });
    return BlockDuring(Input::Touches, HoldLivesBar(flight, target));
}

Tween EffectMgr::ClothesFlyTo(Ref<Node> card, double scaleTime, double flyTime) {
    const Point end = FindFlyTarget(PropID::RoleClothes).position;
    card->SetParent(node, Keep::World);
    return Sequence(this)
        .Insert(0, Scale(card, 0.5f, scaleTime))
        .Insert(0, MoveWorld(card, end, flyTime).Ease(Ease::InBack))
        .Then(this, [this, card, end] {
            card->Destroy();
            SoundBase::Play("get_props");
            CreateSparks(MediumSparks, end);
        });
}

// --- Onto the screen

Tween EffectMgr::FlyOutTo(Ref<Node> prop, Point start, Point end, float scale) {
    const Point way = end - start;
    const Point leave = {start.x + way.x / 2, start.y}, arrive = start + Point{way.x * 2 / 3, way.y / 2};
    return SquashAfter(MoveWorldCurve(prop, end, leave, arrive, FlyTime), prop, scale, {1.1f, 0.9f}, {0.95f, 1.05f});
}

Tween EffectMgr::FlyOutToForSprite(Ref<Node> prop, Point start, Point end, float scale, Action arrived) {
    const Tween path = MoveWorldCurve(prop, end, {0, start.y}, {0, (start.y + end.y) / 2}, FlyTime);
    return SquashAfter(path.Then(std::move(arrived)), prop, scale, Point{82, 62} / 72, Point{67, 78} / 72);
}

Tween EffectMgr::PropJumpOut(Ref<Node> prop, Point start, Point end, float startScale) {
    prop->SetWorldPosition(start);
    prop->SetScale(startScale);
    return Sequence(prop)
        .Insert(0, MoveWorldY(prop, start.y + 2, 0.3).Ease(Ease::OutQuart))
        .Insert(0, Scale(prop, 1, 0.9))
        .Insert(0.3, MoveWorldY(prop, end.y, 0.6).Ease(Ease::OutBounce));
}

Ref<Node> EffectMgr::MakeBigProp(Ref<Node> parent, PropID id, int num) {
    const Ref<Node> holder = Assets::Make("Other/BigRendererPropSparks.prefab", parent);
    PropView::Show(holder->Find("BigRendererProp"), id, num, true);
    return holder;
}

Tween EffectMgr::CreateBigProp(Ref<Node> parent, PropID id, int num, Point start, Point end, float startScale) {
    const Ref<Node> holder = MakeBigProp(parent, id, num);
    holder->SetWorldPosition(start);
    holder->SetScale(startScale);
    return FlyOutTo(holder, start, end);
}

Ref<Node> EffectMgr::CreateBigPropTest(PropID id, int num, Action shown) {
    constexpr Point Start = {-3, 5};
    const Ref<Node> holder = MakeBigProp(node, id, num);
    holder->SetWorldPosition(Start);
    holder->SetScale(0.4f);
    Sequence(holder)
        .Insert(0, MoveWorldX(holder, 0, 0.9))
        .Insert(0, MoveWorldY(holder, Start.y * 1.2f, 0.3).Ease(Ease::OutQuart))
        .Insert(0.3, MoveWorldY(holder, 0, 0.6).Ease(Ease::OutBounce))
        .Insert(0, Scale(holder, 1, 0.9))
        .Then(std::move(shown));
    return holder;
}
