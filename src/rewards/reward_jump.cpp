#include "rewards/reward_jump.h"

#include <algorithm>

#include "assets/sound_base.h"
#include "engine/assets/assets.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "rewards/effect_mgr.h"

namespace {

const Registered<RewardJump> RewardJumpClass("RewardJump");
const Operation<RewardJump> Appeared("JumpAniEvent", &RewardJump::JumpAniEvent);

constexpr int Most = 8;
constexpr float Gap = 0.3f;  // of the world
constexpr double NextAfter = 0.2;

Tween Squash(Ref<Node> node, std::initializer_list<std::pair<Point, double>> steps) {
    const Tween all = Sequence(node);
    for (const auto& [scale, seconds] : steps) all.Append(Scale(node, scale, seconds).Ease(Ease::InOutSine));
    return all;
}

Ref<RewardJump> Make(const std::string& key) {
    return Assets::Make(key, EffectMgr::Instance->node)->Get<RewardJump>();
}

RoutineHandle Launch(const std::string& key, Point start, Ref<Node> target, int count, double rest) {
    RoutineHandle first;
    for (int i = 0; i < count; i++) {
        const Ref<RewardJump> icon = Make(key);
        icon->delay = NextAfter * i;
        icon->rest = rest;
        const Point place = {start.x + Gap * float(i), start.y};
        const RoutineHandle jump = EffectMgr::Instance->Run(icon->PlayJumpAni(place, target, i == count - 1));
        if (i == 0) first = jump;
    }
    return first;
}

Ref<Node> ShowFlyText(const char* key, Point at, int num) {
    const Ref<Node> text = Assets::Make(key, EffectMgr::Instance->node);
    text->SetWorldPosition(at);
    text->FirstChild()->Get<Text>()->SetText("+" + std::to_string(num));
    return text;
}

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
    if (rest > 0) co_await Seconds(rest);
    if (target) {
        SoundBase::Play("game_stars_fall");
        Squash(icon, {{{1.18f, 0.82f}, 0.08}, {{0.85f, 1.15f}, 0.08}, {{1, 1}, 0.08}});
        const Point end = target->WorldPosition();
        const float third = (end.x - start.x) / 3;
        const Point leave = {start.x + third, end.y + 2}, arrive = {start.x + 2 * third, end.y + 2.5f};
        co_await MoveWorldCurve(icon, end, leave, arrive, 0.25).Delay(0.08).Ease(Ease::OutFlash);
    }
    icon->Destroy();
    if (!target) co_return;
    if (isLast) EffectMgr::Instance->CreateSparks("Other/GetSparks_Large", target->WorldPosition());
    SoundBase::Play("build_stars_fall");
    KillTweens(target);
    Squash(target, {{{0.82f, 0.82f}, 0.08}, {{1.12f, 1.12f}, 0.06}, {{0.94f, 0.94f}, 0.06}, {{1, 1}, 0.06}});
}

Routine PlayGetRewardJump(std::string key, Point start, Ref<Node> target, int count) {
    const RoutineHandle first = Launch(key, start, target, std::min(count, Most), 0);
    if (first) co_await first;
}

Routine PlayDoubleReward(std::string key, bool isRight, Point start, Ref<Node> target, int count) {
    const int all = std::min(2 * count, Most);
    const float side = isRight ? 1 : -1;
    const Point beside = {start.x + 1.2f * side, start.y};
    const Ref<Node> text = ShowFlyText("View/AddGoldText", beside, all / 2);
    const RoutineHandle first = Launch(key, start, target, all, 0.4);
    const Point sign = {beside.x + 0.75f * side, beside.y + 0.75f};
    co_await Make("Other/DoubleReward")->PlayJumpAni(sign, text->FirstChild());
    const Ref<Node> doubled = ShowFlyText("View/AddGoldTextGreen", text->FirstChild()->WorldPosition(), all);
    text->Destroy();
    co_await Sequence(doubled).Append(Scale(doubled, 1.2f, 0.1)).Append(Scale(doubled, 1, 0.1));
    doubled->FirstChild()->Get<Clips>()->Play("RewardTextFade");
    Wait(doubled, 0.5).Then(doubled.Get(), [doubled] { doubled->Destroy(); });
    if (first) co_await first;
}
