#include "rewards/reward_jump.h"

#include <algorithm>
#include <span>

#include "assets/sound_base.h"
#include "engine/assets/assets.h"
#include "engine/clips/clip_player.h"
#include "engine/graphics/image.h"
#include "engine/scene/operation.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "rewards/area_effect.h"
#include "rewards/effect_mgr.h"

namespace {

const Registered<RewardJump> RewardJumpClass("RewardJump");
const Operation<RewardJump> Appeared("JumpAniEvent", &RewardJump::JumpAniEvent);

constexpr int MaxIcons = 8;
constexpr float Gap = 0.3f;  // world units
constexpr double NextAfter = 0.2;

struct SquashStep {
    Point scale;
    double seconds;
    Ease ease;
};
constexpr SquashStep TakeOff[] = {
    {{1.18f, 0.82f}, 0.08, Ease::InOutSine}, {{0.85f, 1.15f}, 0.08, Ease::InOutSine}, {{1, 1}, 0.08, Ease::InOutQuad}};
constexpr SquashStep Impact[] = {{{0.82f, 0.82f}, 0.08, Ease::OutQuad},
                                 {{1.12f, 1.12f}, 0.06, Ease::InOutQuad},
                                 {{0.94f, 0.94f}, 0.06, Ease::InOutQuad},
                                 {{1, 1}, 0.06, Ease::InOutSine}};

Tween Squash(Ref<Node> node, std::span<const SquashStep> steps) {
    const Tween all = Sequence(node);
    for (const SquashStep& step : steps) all.Append(Scale(node, step.scale, step.seconds).Ease(step.ease));
    return all;
}

// The next landing interrupts the last one's squash, but none of the target's other tweens.
void HitTarget(Ref<Node> target) {
    static std::vector<std::pair<Ref<Node>, Tween>> Hits;
    std::erase_if(Hits, [target](const auto& hit) {
        if (hit.first == target) hit.second.Kill();
        return !hit.first || hit.first == target;
    });
    Hits.emplace_back(target, Squash(target, Impact));
}

Ref<RewardJump> Make(const std::string& key) {
    return Assets::Make(key, EffectMgr::Instance->node)->Get<RewardJump>();
}

RoutineHandle Launch(const std::string& key, Point start, Ref<Node> target, int count, bool isJump) {
    RoutineHandle first;
    for (int i = 0; i < count; i++) {
        const Ref<RewardJump> icon = Make(key);
        icon->delay = NextAfter * i;
        icon->SetIsJump(isJump);
        icon->node->SetDepth(float(i));  // behind the icons that leave earlier
        const Point position = {start.x + Gap * float(i), start.y};
        const RoutineHandle jump = EffectMgr::Instance->Run(icon->PlayJumpAni(position, target, i == count - 1));
        if (i == 0) first = jump;
    }
    return first;
}

// A star sprite with its shadow; its clip calls OnStartFly.
class OneStarEffect final : public Component {
public:
    Action StartFlyAction;
    void OnStart() override {
        for (const Ref<Sprite>& sprite : {_icon.Get(), _shadow.Get()}) sprite->SetPicture("Common/bg_026");
    }
    void OnStartFly() { StartFlyAction(); }

private:
    Part<Sprite> _icon{this, "StarIcon"}, _shadow{this, "StarShadow"};
};
const Registered<OneStarEffect> OneStarEffectClass("OneStarEffect");
const Operation<OneStarEffect> StartFly("OnStartFly", &OneStarEffect::OnStartFly);

}  // namespace

Routine RewardJump::PlayJumpAni(Point start, Ref<Node> target, bool isLast) {
    const Ref<Node> icon = node;
    icon->SetWorldPosition(start);
    if (delay > 0) {
        icon->SetScale(0);
        co_await Seconds(delay);
        icon->SetScale(1);
    }
    icon->Get<Clips>()->Play("Ani_RewardsJump_Popin");
    co_await Until([this] { return _hasAppeared; });
    if (!_isJump) co_await Seconds(0.4);
    if (target) {
        SoundBase::Play("game_stars_fall");
        Squash(icon, TakeOff);
        const Point end = target->WorldPosition();
        const float third = (end.x - start.x) / 3;
        const Point leave = {start.x + third, end.y + 2}, arrive = {start.x + 2 * third, end.y + 2.5f};
        co_await MoveWorldCurve(icon, end, leave, arrive, 0.25).Delay(0.08).Ease(Ease::OutFlash);
    }
    icon->Destroy();
    if (!target) co_return;
    if (isLast) EffectMgr::Instance->CreateSparks("Other/GetSparks_Large", target->WorldPosition());
    SoundBase::Play("build_stars_fall");
    HitTarget(target);
}

Routine PlayGetRewardJump(std::string key, Point start, Ref<Node> target, int count, bool isJump) {
    const RoutineHandle first = Launch(key, start, target, std::min(count, MaxIcons), isJump);
    if (first) co_await first;
}

Routine PlayUIDoubleRewards(Point start, Ref<Node> target, int count, bool isJump) {
    const RoutineHandle first = Launch("Other/UIDoubleReward", start, target, count, isJump);
    if (first) co_await first;
}

Routine PlayDoubleReward(std::string key, bool isRight, Point start, Ref<Node> target, int count) {
    const int all = std::min(2 * count, MaxIcons);
    const float side = isRight ? 1 : -1;
    const Point beside = {start.x + 1.2f * side, start.y};
    const Ref<Node> text = AreaEffect::Instance->ShowFlyText(beside, all / 2);
    const RoutineHandle first = Launch(key, start, target, all, false);
    const Point sign = {beside.x + 0.75f * side, beside.y + 0.75f};
    co_await Make("Other/DoubleReward")->PlayJumpAni(sign, text->FirstChild());
    const Ref<Node> doubled = AreaEffect::Instance->ShowFlyTextGreen(text->FirstChild()->WorldPosition(), all);
    text->Destroy();
    co_await Sequence(doubled).Append(Scale(doubled, 1.2f, 0.1)).Append(Scale(doubled, 1, 0.1));
    doubled->FirstChild()->Get<Clips>()->Play("RewardTextFade");
    Wait(doubled, 0.5).Then(doubled.Get(), [doubled] { doubled->Destroy(); });
    if (first) co_await first;
}
