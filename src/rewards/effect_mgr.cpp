#include "rewards/effect_mgr.h"

#include <algorithm>
#include <cmath>

#include "assets/sound_base.h"
#include "engine/assets/assets.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"

namespace {

const Registered<EffectMgr> EffectMgrClass("EffectMgr");

constexpr double StarTime = 0.8;  // seconds of a spent star's flight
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

// --- Spent stars

Routine EffectMgr::PlayUseStar(Ref<Node> from, Ref<Node> to, int count) {
    Tween last;
    for (int i = 0; i < count; i++) {
        const double gap = i == 0 ? 0 : i < 5 ? 0.22 - 0.02 * i : std::max(0., 0.25 - 0.025 * i);
        if (gap > 0) co_await Seconds(gap);
        last = FlyStar(from, to);
    }
    co_await last;
}

Tween EffectMgr::FlyStar(Ref<Node> from, Ref<Node> to) {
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
