#include "rewards/effect_mgr.h"

#include <algorithm>
#include <cmath>

#include "assets/animation_controller.h"
#include "assets/sound_base.h"
#include "core/game_constant.h"
#include "core/log_help.h"
#include "core/vl_geometry.h"
#include "engine/assets/assets.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "engine/text/text.h"
#include "rewards/got_rewards_effect.h"
#include "rewards/prop_view.h"
#include "ui/widgets/top_bar.h"
#include "ui/widgets/top_energy_bar.h"

namespace {

const Registered<EffectMgr> EffectMgrClass("EffectMgr");

using GameConstant::FrameTime;
constexpr char LandingSparks[] = "Other/GetSparks_Medium.prefab";

constexpr std::pair<std::string_view, const char*> LoggedSparks[] = {
    {"Other/GetSparks_Tiny_OverUI", "CreateTinySparksOverUI!!!"},
    {"Other/GetSparks_Medium_OverUI", "CreateMediumSparksOverUI!!!"},
    {"Other/GetSparks_Magic", "CreateMediumMagicSparks!!!"}};

// Listens to the pop-in clip of a won star or life.
class AppearingReward final : public Component {
public:
    void OnCreate() override { node->Get<AnimatorEvent>()->OnCallback.Add({this, &AppearingReward::OnEvent}); }
    bool isCompleted = false;

private:
    void OnEvent(const std::string& event) {
        if (event == "Sparks") EffectMgr::Instance->CreateSparks("Rewards/SparksPopIn.prefab", node->WorldPosition());
        if (event == "Completed") isCompleted = true;
    }
};

}  // namespace

// --- Panels

void EffectMgr::PopViewEffect(Ref<Node> view) {
    KillTweens(view);
    view->SetScale(0);
    view->SetAlpha(0);
    Scale(view, 1, 0.3).Ease(Ease::OutBack);
    Fade(view, 1, 0.14);
}

void EffectMgr::CloseViewEffect(Ref<Node> view, Action callback) {
    KillTweens(view);
    Fade(view, 0, 0.14).Delay(0.16);
    Scale(view, 0, 0.3).Ease(Ease::InBack).Then(std::move(callback));
}

void EffectMgr::CloseTFEffect(Ref<Node> view) {
    Scale(view, 0.3f, 0.25).Ease(Ease::InBack).Then(view.Get(), [view] { view->SetOn(false); });
}

void EffectMgr::ShowTapLabel(Ref<Node> label, double seconds) {
    KillTweens(label);
    label->SetOn(true);
    label->SetScale(0);
    Scale(label, 1, seconds).Ease(Ease::OutBack).Then(label.Get(), [label] { PulseTapLabel(label); });
}

void EffectMgr::PulseTapLabel(Ref<Node> label) {
    KillTweens(label);
    label->SetScale(1);
    Scale(label, 1.1f, 0.7).Yoyo();
}

// --- Bounces and sparks

void EffectMgr::ParentBounce(Ref<Node> icon) {
    if (!icon->Parent()) return LogDebug("ParentBounce parent is null!!");
    icon->Parent()->SetScale(0.8f);
    Scale(icon->Parent(), 1, 12 * FrameTime).Ease(Ease::OutBack);
}

void EffectMgr::ParentContinueBounces(Ref<Node> icon, double seconds) {
    constexpr int Bounces = 5;
    if (!icon->Parent()) return;
    icon->Parent()->SetScale(0.8f);
    Scale(icon->Parent(), 1, seconds / Bounces).Ease(Ease::OutBack).Loop(Bounces);
}

Tween EffectMgr::AppearBounce(Ref<Node> view) {
    const Tween bounce = Sequence(view).Append(Scale(view, 1.3f, 12 * FrameTime));
    for (const float scale : {0.8f, 1.1f, 1.f}) bounce.Append(Scale(view, scale, 8 * FrameTime));
    return bounce;
}

void EffectMgr::PulseTarget(Ref<Node> target, float from) {
    FinishTweens(target);  // or a mid-pulse scale would be taken as the rest scale
    const Point rest = target->Scale();
    target->SetScale(rest * from);
    Scale(target, rest, 0.05).Ease(Ease::OutBack);
}

Ref<Node> EffectMgr::CreateSparks(const std::string& key, Point position, float size) {
    for (const auto& [logged, line] : LoggedSparks) {
        if (key.starts_with(logged)) LogHelp::LogDebug(LogLabel::System, "{}", line);
    }
    const Ref<Node> sparks = Assets::Make(key, node);
    if (!sparks) return nullptr;
    sparks->SetScale(sparks->Scale() * size);
    sparks->SetWorldPosition(position);
    return sparks;
}

// --- Rewards won

// Ends when the reward has popped in and is ready to fly.
Routine EffectMgr::Appear(Ref<Node> reward, Point at) {
    SoundBase::Play("game_stars_fall");
    reward->SetWorldPosition(at);
    const Ref<AppearingReward> appearing = reward->Add<AppearingReward>();
    co_await Until([&] { return appearing->isCompleted; });
}

Routine EffectMgr::RewardLifeFly(Point start, int seconds) {
    constexpr double FlyTime = 0.6, ShrinkAt = 0.45;
    const FlyTarget icon = FindFlyTarget(PropID::InfiniteLife);
    if (!icon) co_return;
    const Ref<Node> life = Assets::Make("Rewards/RewardLife", node);
    life->Find("Limit/Time")->Get<Text>()->SetText(RoughDurationText(seconds));
    co_await Appear(life, start);

    const Point end = icon.position;
    const float half = std::abs(start.y - end.y) / 2;
    const Point leave = {0, start.y - half * 0.7f}, arrive = {0, end.y - half * 0.25f};
    const Tween flight = Sequence(this)
                             .Append(MoveWorldCurve(life, end, leave, arrive, FlyTime).Ease(Ease::Linear))
                             .Join(Scale(life, 1.5f, 0.3))
                             .InsertCall(0.15, life.Get(), [life] { life->Find("StarSparks")->SetOn(true); })
                             .Insert(ShrinkAt, Scale(life, 0.8f, FlyTime - ShrinkAt))
                             .Then(this, [this, life, icon] {
                                 life->Destroy();
                                 SoundBase::Play("star_fly_in");
                                 CreateSparks(LandingSparks, icon.position);
                                 if (!icon) return;
                                 ParentBounce(icon.node);
                                 if (const Ref<TopEnergyBar> bar = icon.node->GetAbove<TopEnergyBar>()) bar->Init();
                             });
    co_await flight;
}

Routine EffectMgr::FlyStar(Ref<Node> icon) {
    constexpr double FlyTime = 0.7, TiltTime = 0.35, TrailAt = 0.22, ShrinkAt = 0.5, TrailLingers = 0.3;
    const Ref<Node> star = Assets::Make("Rewards/RewardStar", node);
    co_await Appear(star, GotRewardsEffect::Instance->GetRewardGoldPos());

    const Point end = icon->WorldPosition(), leave = {-2.6f, -7.4f}, arrive = {World::ScreenSize().width / 200, 0};
    const Tween flight = Sequence(this)
                             .Append(MoveWorldCurve(star, end, leave, arrive, FlyTime).Ease(Ease::Linear))
                             .Join(Spin(star, -45, TiltTime))
                             .Insert(TiltTime, Spin(star, -360, FlyTime - TiltTime))
                             .InsertCall(TrailAt, star.Get(), [star] { star->Find("Trail")->SetOn(true); })
                             .Insert(ShrinkAt, Scale(star, 0.5f, FlyTime - ShrinkAt))
                             .Then(this, [this, star, icon, end] {
                                 star->Find("Icon")->SetOn(false);
                                 Wait(star, TrailLingers).Then(star.Get(), [star] { star->Destroy(); });
                                 SoundBase::Play("star_fly_in");
                                 CreateSparks(LandingSparks, end);
                                 if (!icon) return;
                                 ParentBounce(icon);
                                 if (const Ref<TopBar> bar = icon->GetAbove<TopBar>()) bar->UpdateNum();
                             });
    co_await flight;
}

// --- Items spent

struct EffectMgr::SpendStyle {
    float bend;        // offset of the arc's control point below the chord, as a fraction of the distance
    float shadowDrop;  // world units
    bool bouncesParent;
};

Routine EffectMgr::PlayUseStar(Ref<Node> from, Ref<Node> to, int count) {
    static constexpr SpendStyle Stars = {0.5f, 0.5f, true};
    return Spend(from, to, count, &Stars);
}

Routine EffectMgr::PlayUse(Ref<Node> from, Ref<Node> to, int count) {
    static constexpr SpendStyle Items = {0.25f, 0.2f, false};
    return Spend(from, to, count, &Items);
}

Routine EffectMgr::Spend(Ref<Node> from, Ref<Node> to, int count, const SpendStyle* style) {
    Tween last;
    for (int i = 0; i < count; i++) {
        const double gap = i == 0 ? 0 : i < 5 ? 0.22 - 0.02 * i : std::max(0., 0.25 - 0.025 * i);
        if (gap > 0) co_await Seconds(gap);
        if (from && to) last = FlySpent(from, to, *style);
    }
    co_await last;
}

Tween EffectMgr::FlySpent(Ref<Node> from, Ref<Node> to, const SpendStyle& style) {
    constexpr double FlyTime = 0.8, Tenth = FlyTime / 10;
    const Point start = from->WorldPosition(), end = to->WorldPosition(), way = end - start;
    const Point control = (start + end) * 0.5f + Point{way.y, -way.x} * (way.x >= 0 ? style.bend : -style.bend);
    const auto path = VLGeometry::Bezier2Path(start, control, end);
    const Ref<Node> tagged = World::FindTagged("PopEffectCanvas"), canvas = tagged ? tagged : node;
    const Ref<Node> star = from->Copy(canvas), shadow = from->Copy(canvas);
    star->SetWorldPosition(start);
    shadow->SetWorldPosition({start.x, start.y - style.shadowDrop});
    shadow->Get<PictureComponent>()->fields.color = Rgb(0x000000, 45 / 255.f);
    Assets::Make("MoveStarPopUI1", star);
    SoundBase::Play("build_stars_fly");

    const Tween flight = Sequence(this);
    for (const Ref<Node>& copy : {star, shadow}) {
        copy->SetSiblingIndex(0);
        copy->SetScale(1.2f);
        flight.Insert(0, Spin(copy, -600, FlyTime))
            .Insert(0, MoveWorldAlong(copy, {path.begin(), path.end()}, FlyTime).Ease(Ease::InQuad))
            .Insert(FlyTime / 3, Scale(copy, 0.5f, FlyTime * 2 / 3));
    }
    const Ref<Node> target = style.bouncesParent ? Ref<Node>(to->Parent()) : to;
    return flight.Insert(8 * Tenth, Scale(target, 0.9f, Tenth))
        .Insert(9 * Tenth, Scale(target, 1, Tenth))
        .Then(this, [this, star, shadow, target] {
            SoundBase::Play("build_stars_fall");
            star->Destroy();
            shadow->Destroy();
            if (target) CreateSparks("Other/GetSparks_Tiny_Star_OverUI.prefab", target->WorldPosition());
        });
}
