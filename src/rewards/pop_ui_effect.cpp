#include "rewards/pop_ui_effect.h"

#include "assets/sound_base.h"
#include "engine/assets/assets.h"
#include "engine/graphics/image.h"
#include "engine/particles/particles.h"
#include "engine/scene/registered.h"
#include "rewards/effect_mgr.h"
#include "ui/input_block.h"
#include "ui/popups/base_view.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/top_bar.h"
#include "ui/widgets/top_energy_bar.h"

namespace {

const Registered<PopUIEffect> PopUIEffectClass("PopUIEffect");

constexpr double PopupFlyTime = 0.8, SwellTime = 0.2;
constexpr float ShadowDrop = 0.14f;  // world units

}  // namespace

struct PopUIEffect::Style {
    float swell;            // scale before it leaves; 0: it leaves at once
    float midway, landing;  // scales
    bool hasShadow, blocksButtons;
};

Tween PopUIEffect::GetEnergyFly(Ref<Node> source, Ref<Node> icon) {
    const Ref<BaseView> view = UIMgr::Instance->GetTopView();
    if (view) {
        view->StopRaycast();
        view->ChangeViewState(ViewState::Freeze);
    }
    const Ref<Node> heart = icon->Copy(node);
    for (const Ref<Node>& number : heart->Children()) number->Destroy();
    heart->SetWorldPosition(source->WorldPosition());
    return Fly(heart, icon, {0, 1.2f, 0.9f, true, false}).Then(this, [view, icon] {
        SoundBase::Play("star_fly_in");
        if (view) {
            view->AllowRaycast();
            view->ChangeViewState(ViewState::Normal);
        }
        if (icon) EffectMgr::PulseTarget(icon->Parent(), 0.8f);
    });
}

Tween PopUIEffect::GetLifeFly(Ref<Node> prop, FlyTarget target) {
    return FlyProp(prop, target, {0, 0.4f, 0.2f, true, true});
}

Tween PopUIEffect::GetLifeFlySmallIcon(Ref<Node> prop, FlyTarget target) {
    return FlyProp(prop, target, {1.5f, 0.8f, 0.6f, true, true});
}

Tween PopUIEffect::GetPropFlyInTreasure(Ref<Node> prop, FlyTarget target) {
    return FlyProp(prop, target, {1.5f, 0.8f, 0.6f, false, true});
}

Tween PopUIEffect::FlyProp(Ref<Node> prop, const FlyTarget& target, const Style& style) {
    prop->SetParent(node, Keep::World);
    return Fly(prop, target, style).Then([] { SoundBase::Play("get_props"); });
}

// A dark copy of the icon's picture, offset downwards and drawn behind it.
Ref<Node> PopUIEffect::MakeShadow(Ref<Node> icon) {
    const Ref<Node> shadow = icon->Copy(node), slotIcon = shadow->Find("Icon");
    for (const Ref<Node>& part : shadow->Children()) part->SetOn(part == slotIcon);
    (slotIcon ? slotIcon : shadow)->Get<PictureComponent>()->fields.color = Rgb(0x000000, 102 / 255.f);
    shadow->SetWorldPosition(icon->WorldPosition() - Point{0, ShadowDrop});
    shadow->SetSiblingIndex(icon->SiblingIndex());
    return shadow;
}

Tween PopUIEffect::Fly(Ref<Node> icon, const FlyTarget& target, const Style& style) {
    const Point start = icon->WorldPosition(), end = target.position;
    const Point leave = {start.x - 1, 0}, arrive = {start.x - 2.5f, (end.y - start.y) / 2};
    const Ref<Node> shadow = style.hasShadow ? MakeShadow(icon) : nullptr;
    Assets::Make("MoveStarPopUI", icon)->SetSiblingIndex(0);

    const Tween flight = Sequence(this);
    const double leaveAt = style.swell > 0 ? SwellTime : 0;
    if (style.swell > 0) flight.Append(Scale(icon, style.swell, SwellTime));
    for (const Ref<Node>& copy : {icon, shadow}) {
        if (!copy) continue;
        flight.Insert(leaveAt, MoveWorldCurve(copy, end, leave, arrive, PopupFlyTime).Ease(Ease::InCirc))
            .Insert(leaveAt, Rotate(copy, 0, PopupFlyTime))
            .Insert(leaveAt, Scale(copy, style.midway, PopupFlyTime / 2))
            .Insert(PopupFlyTime / 2, Scale(copy, style.landing, PopupFlyTime / 2));
    }
    const Ref<TopEnergyBar> livesBar = target ? target.node->GetAbove<TopEnergyBar>() : nullptr;
    if (livesBar) livesBar->CloseChange();
    InputBlock buttons;
    if (style.blocksButtons) buttons = Block(Input::Buttons);
    return flight.Then(this, [=, this]() mutable {
        icon->Destroy();
        if (shadow) shadow->Destroy();
        if (livesBar) livesBar->Init();
        if (const Ref<TopBar> bar = target ? target.node->GetAbove<TopBar>() : nullptr) bar->UpdateNum();
        // Not parented to the target: under a hidden bar the burst would never play, so the block would never end.
        const Ref<Node> burst = Assets::Make("FX_GetObject", node);
        burst->SetWorldPosition(end);
        burst->Find("Ring")->Get<EffectSource>()->ended.Add(
            {this, [burst, block = std::exchange(buttons, {})]() mutable {
                 burst->Destroy();
                 block.Release();
             }});
    });
}
