#include "rewards/area_effect.h"

#include <algorithm>

#include "assets/scene_object_ex.h"
#include "assets/sound_base.h"
#include "core/game_theme.h"
#include "core/log_help.h"
#include "engine/assets/assets.h"
#include "engine/base/random.h"
#include "engine/clips/clip_player.h"
#include "engine/particles/particles.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "rewards/effect_mgr.h"
#include "ui/widgets/top_bar.h"

namespace {

const Registered<AreaEffect> AreaEffectClass("AreaEffect");

constexpr double CoinGap = 0.1, GrowTime = 0.2, CoinFlyTime = 1;  // seconds
constexpr float Spread = 0.8f;                                    // of the start, to both sides
constexpr char BarSparks[] = "Other/RewardSpacks", PopUIBarSparks[] = "Other/PopUIRewardSpacks";
constexpr char Number[] = "View/AddGoldText", PopUINumber[] = "View/PopUIAddGoldText";

}  // namespace

struct AreaEffect::Look {
    const char *coin, *sparks, *text;  // text: null to show no "+N"
};

Tween AreaEffect::PlayGoldEffect(Point start, FlyTarget icon, int amount, int coins) {
    return Shower({"Coin", BarSparks, Number}, start, icon, amount, coins);
}

Tween AreaEffect::GoldEffectPopUI(Point start, FlyTarget icon, int amount, int coins) {
    return Shower({"PopUICoin", PopUIBarSparks, PopUINumber}, start, icon, amount, coins);
}

Tween AreaEffect::GoldEffectPopUINoText(Point start, FlyTarget icon, int amount, int coins) {
    return Shower({"PopUICoin", PopUIBarSparks, nullptr}, start, icon, amount, coins);
}

Tween AreaEffect::GoldEffectPopUITurnTable(Point start, FlyTarget icon, int amount, int coins) {
    return EffectMgr::BlockDuring(Input::Buttons, GoldEffectPopUINoText(start, icon, amount, coins));
}

Tween AreaEffect::PlayAttireCoinsEffect(Point start, FlyTarget icon, int amount, int coins, bool isPopUI) {
    LogHelp::LogDebug(LogLabel::System, "PlayAttireCoinsEffect");
    const Look look =
        isPopUI ? Look{"PopUIAttireCoin", PopUIBarSparks, PopUINumber} : Look{"AttireCoin", BarSparks, Number};
    return Shower(look, start, icon, amount, coins);
}

Tween AreaEffect::AttireCoinsEffectPopUI(Point start, FlyTarget icon, int amount, int coins) {
    LogHelp::LogDebug(LogLabel::System, "AttireCoinsEffectPopUI");
    return PlayAttireCoinsEffect(start, icon, amount, coins, true);
}

Tween AreaEffect::Shower(const Look& look, Point start, const FlyTarget& icon, int amount, int coins) {
    SoundBase::Play("build_coins_get");
    const Ref<TopBar> bar = icon ? icon.node->GetAbove<TopBar>() : nullptr;
    AddInFlight(bar, amount);
    const Tween shower = Sequence(this);
    std::erase_if(_showers, [](const Tween& each) { return !each; });
    _showers.push_back(shower);
    for (int i = 0; i < coins; i++) {
        const int share = i < coins - 1 ? amount / coins : amount - amount / coins * (coins - 1);
        const Ref<Node> coin = MakeCoin(look.coin, start + Point{float(LookRandom().Real(-Spread, Spread)), 0});
        const auto land = [=, this, sparks = look.sparks, target = icon.node] {
            SoundBase::Play("build_coins_end");
            coin->Destroy();
            AddInFlight(bar, -share);
            if (!target || !target->IsActive()) return;
            if (i == 0) EffectMgr::ParentContinueBounces(target, coins * CoinGap);
            Assets::Make(sparks, target);
        };
        const double at = CoinGap * i;
        shower.Insert(at, Scale(coin, 0.8f, GrowTime))
            .Insert(at, Fade(coin, 1, GrowTime))
            .Insert(at + GrowTime, MoveWorld(coin, icon.position, CoinFlyTime).Ease(Ease::InBack).Then(this, land));
    }
    const Ref<Node> text = look.text ? MakeText(look.text, start, amount) : nullptr;
    return shower.Then(this, [text] {
        if (text) text->Destroy();
    });
}

void AreaEffect::AddInFlight(Ref<TopBar> bar, int amount) {
    if (!bar) return;
    bar->AddInFlight(amount);
    _changedBars.push_back(bar);
}

// Late in the frame, because some popups grant in a callback that follows the shower's start.
void AreaEffect::OnLateFrame() {
    for (const Ref<TopBar>& bar : _changedBars) {
        if (bar) bar->UpdateNum();
    }
    _changedBars.clear();
}

bool AreaEffect::AreCoinsFlying() const {
    return std::ranges::any_of(_showers, [](const Tween& shower) { return bool(shower); });
}

Tween AreaEffect::PlayOneGoldCoin(Point start, Ref<Node> icon) {
    const Ref<Node> coin = MakeCoin("Coin", start);
    Scale(coin, 1, 0.3).Then([] { SoundBase::Play("build_coins_open"); });
    Fade(coin, 1, 0.1);
    return MoveWorld(coin, icon->WorldPosition(), 0.8).Delay(0.2).Ease(Ease::InBack).Then(this, [coin, icon] {
        SoundBase::Play("build_coins_end");
        coin->Destroy();
        if (!icon) return;
        icon->Parent()->SetScale(0.9f);
        Scale(icon->Parent(), 1, 0.05).Ease(Ease::OutBack);
        Assets::Make(BarSparks, icon);
    });
}

Ref<Node> AreaEffect::MakeCoin(const char* key, Point start) {
    const Ref<Node> coin = Assets::Make(key, node);
    const Ref<Animator> turning = coin->Get<Animator>();
    turning->Advance(turning->Find(turning->Current())->length * LookRandom().Real(0.01, 1));
    coin->SetWorldPosition(start);
    coin->SetScale(0);
    coin->SetAlpha(0);
    return coin;
}

Ref<Node> AreaEffect::MakeText(const char* key, Point at, int num) {
    const Ref<Node> text = Assets::Make(key, node);
    text->SetWorldPosition(at);
    text->FirstChild()->Get<Text>()->SetText("+" + std::to_string(num));
    return text;
}

// --- Room building

Ref<Node> AreaEffect::PlayBuildSparks(Ref<Node> areas, bool isReplay) {
    constexpr float Side = 200;  // canvas units that an area of scale 1 covers
    Ref<Node> first;
    if (!areas) return first;
    for (const Ref<Node>& area : areas->Children()) {
        if (isReplay && area->Name() == "Ignore") continue;
        const Ref<Node> sparks = Assets::Make("FX_UI_Sparks", node);
        if (!sparks) break;
        SceneObjectEx::SetObjectLayerName(*sparks, DrawLayer::SceneEffect);
        sparks->SetWorldPosition(area->WorldPosition());
        sparks->SetRotation(area->Rotation());
        const Point size = area->Scale();
        const float surface = size.x * size.y;
        const Ref<Particles> particles = sparks->Get<Particles>();
        particles->SetCount("sparks", int(surface * (surface < 1 ? 16 : 8)));
        particles->SetArea("sparks", {size.x * Side, size.y * Side});
        if (area->SiblingIndex() == 0) first = sparks;
    }
    return first;
}

bool AreaEffect::PlayAllFinishSparks(Ref<Node> room, const Action& call) {
    bool hasSparks = false;
    for (const Ref<Node>& piece : room->Children()) {
        const Ref<Node> sparks = PlayBuildSparks(piece->Find("Sparks"), true);
        if (!sparks) continue;
        sparks->Get<EffectSource>()->ended.Add(call);
        hasSparks = true;
    }
    return hasSparks;
}
