#include "rewards/effect_mgr.h"

#include <algorithm>
#include <cmath>

#include "assets/animation_controller.h"
#include "assets/sound_base.h"
#include "engine/assets/assets.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "engine/text/text.h"
#include "rewards/prop_view.h"
#include "ui/base_view.h"
#include "ui/blank_click.h"
#include "ui/top_bar.h"

namespace {

const Registered<EffectMgr> EffectMgrClass("EffectMgr");

constexpr double StarTime = 0.8;  // seconds of a spent star's flight
constexpr double WonStarTime = 0.7;
constexpr float StarBend = 0.5f;  // of its way, to the lower side

}  // namespace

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

Ref<Node> EffectMgr::CreateSparks(const std::string& key, Point position) {
    const Ref<Node> sparks = Assets::Make(key, node);
    if (sparks) sparks->SetWorldPosition(position);
    return sparks;
}

Point EffectMgr::RewardStart() {
    const Ref<Node> start = World::Find("/UIEffectCanvas/GoldPositon");
    return start ? start->WorldPosition() : Point();
}

// It pops in with sparks; over when it is ready to fly.
Routine EffectMgr::Appear(Ref<Node> reward, Point at) {
    SoundBase::Play("game_stars_fall");
    reward->SetWorldPosition(at);
    bool isThere = false;
    reward->Get<AnimatorEvent>()->OnCallback.Add([&](const std::string& event) {
        if (event == "Sparks") CreateSparks("Rewards/SparksPopIn.prefab", at);
        isThere |= event == "Completed";
    });
    co_await Until([&] { return isThere; });
    reward->Get<AnimatorEvent>()->OnCallback.Clear();
}

Routine EffectMgr::RewardLifeFly(Ref<Node> icon, Point start, int seconds) {
    constexpr double Flight = 0.6;
    const Ref<Node> life = Assets::Make("Rewards/RewardLife", node);
    life->Find("Limit/Time")->Get<Text>()->SetText(RewardTime(seconds));
    co_await Appear(life, start);
    life->Find("StarSparks")->SetOn(true);
    Sequence(life).Append(Scale(life, 1.5f, 0.3)).Insert(0.45, Scale(life, 0.8f, 0.15));
    const Point end = icon->WorldPosition();
    const float bend = std::abs(start.y - end.y) / 2;
    const Point first = {0, start.y - bend * 0.7f}, second = {0, end.y - bend * 0.25f};
    co_await MoveWorldCurve(life, end, first, second, Flight).Ease(Ease::Linear);
    life->Destroy();
    SoundBase::Play("star_fly_in");
    CreateSparks("Other/GetSparks_Medium.prefab", end);
    Bounce(icon->Parent());
}

Routine EffectMgr::FlyStar(Ref<Node> icon) {
    const Ref<Node> star = Assets::Make("Rewards/RewardStar", node);
    co_await Appear(star, RewardStart());
    star->Find("Trail")->SetOn(true);
    Spin(star, -360, WonStarTime);
    Scale(star, 0.5f, 0.2).Delay(WonStarTime - 0.2);
    const Point bend = {-2.6f, -7.4f}, end = icon->WorldPosition();
    co_await MoveWorldCurve(star, end, bend, Point{World::ScreenSize().width / 200, 0}, WonStarTime).Ease(Ease::Linear);
    star->Destroy();
    SoundBase::Play("star_fly_in");
    CreateSparks("Other/GetSparks_Medium.prefab", end);
    if (const Ref<TopBar> counter = icon->Parent()->Get<TopBar>()) counter->UpdateNum();
    Bounce(icon->Parent());
}

void EffectMgr::Bounce(Ref<Node> counter) {
    counter->SetScale(0.8f);
    Scale(counter, 1, 0.2).Ease(Ease::OutBack);
}

void EffectMgr::OpenTip(Ref<Node> tip, Ref<Button> opener) {
    tip->SetOn(true);
    PopViewEffect(tip);
    opener->interactable = false;
    const Ref<BaseView> view = tip->GetAbove<BaseView>();  // the touch must not close it too
    if (view) view->StopRaycast();
    const Ref<BlankClick> known = tip->GetBelow<BlankClick>(), blank = known ? known : tip->Add<BlankClick>();
    blank->SetEnabled(true);
    blank->SetAnyClick(true);
    blank->OnBlackClicked = {tip.Get(), [tip, opener, view, blank] {
                                 blank->SetEnabled(false);
                                 opener->interactable = true;
                                 CloseViewEffect(tip, {tip.Get(), [tip, view] {
                                                           tip->SetOn(false);
                                                           if (view) view->AllowRaycast();
                                                       }});
                                 return true;
                             }};
}

// --- Spent stars

Routine EffectMgr::PlayUseStar(Ref<Node> from, Ref<Node> to, int count) {
    Tween last;
    for (int i = 0; i < count; i++) {
        const double gap = i == 0 ? 0 : i < 5 ? 0.22 - 0.02 * i : std::max(0., 0.25 - 0.025 * i);
        if (gap > 0) co_await Seconds(gap);
        last = FlySpentStar(from, to);
    }
    co_await last;
}

Tween EffectMgr::FlySpentStar(Ref<Node> from, Ref<Node> to) {
    const Ref<Node> canvas = World::FindTagged("PopEffectCanvas"), star = from->Copy(canvas ? canvas : node);
    const Point start = from->WorldPosition(), end = to->WorldPosition(), way = end - start;
    const float side = way.x >= 0 ? StarBend : -StarBend;
    const Point bend = (start + end) * 0.5f + Point{way.y, -way.x} * side;
    Assets::Make("MoveStarPopUI1", star);
    star->SetWorldPosition(start);
    star->SetScale(1.2f);
    SoundBase::Play("build_stars_fly");
    Scale(star, 0.5f, StarTime * 2 / 3).Delay(StarTime / 3);
    Spin(star, -600, StarTime);
    return MoveWorldCurve(star, end, start + (bend - start) * (2 / 3.f), end + (bend - end) * (2 / 3.f), StarTime)
        .Ease(Ease::InQuad)
        .Then(this, [this, star, to] {
            SoundBase::Play("build_stars_fall");
            star->Destroy();
            if (!to) return;
            CreateSparks("Other/GetSparks_Tiny_Star_OverUI.prefab", to->WorldPosition());
            Sequence(to).Append(Scale(to, 0.9f, 0.08)).Append(Scale(to, 1, 0.08));
        });
}
