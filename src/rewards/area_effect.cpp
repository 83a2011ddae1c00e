#include "rewards/area_effect.h"

#include "assets/sound_base.h"
#include "engine/assets/assets.h"
#include "engine/base/random.h"
#include "engine/clips/clip_player.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/data_manager.h"
#include "ui/top_bar.h"

namespace {

const Registered<AreaEffect> AreaEffectClass("AreaEffect");

constexpr double CoinGap = 0.1, GrowTime = 0.2, FlyTime = 1;  // seconds
constexpr float Spread = 0.8f;                                // of the start, to both sides

struct Looks {
    const char *coin, *text, *sparks;
};
Looks LooksOf(FlyingCoin kind, bool popup) {
    const bool gold = kind == FlyingCoin::Gold;
    if (popup) {
        return {gold ? "PopUICoin" : "PopUIAttireCoin", "View/PopUIAddGoldText", "Other/PopUIRewardSpacks"};
    }
    return {gold ? "Coin" : "AttireCoin", "View/AddGoldText", "Other/RewardSpacks"};
}

}  // namespace

Routine AreaEffect::PlayGoldEffect(Point start, Ref<Node> icon, int amount, int coins, bool popup, FlyingCoin kind) {
    const Looks looks = LooksOf(kind, popup);
    SoundBase::Play("build_coins_get");
    const Ref<Node> text = Assets::Make(looks.text, node);
    if (text) {
        text->SetWorldPosition(start);
        text->FirstChild()->Get<Text>()->SetText("+" + std::to_string(amount));
    }
    Tween last;
    for (int i = 0; i < coins; i++) {
        if (i > 0) co_await Seconds(CoinGap);
        const int share = i < coins - 1 ? amount / coins : amount - amount / coins * (coins - 1);
        last = FlyCoin(looks.coin, start, icon, share);
        last.Then(icon.Get(), [icon, sparks = looks.sparks] { Assets::Make(sparks, icon); });
    }
    co_await last;
    if (kind == FlyingCoin::Gold) DataManager::Runtime().GameBackGold = -1;
    if (text) text->Destroy();
}

Ref<Node> AreaEffect::MakeCoin(const char* key, Point start) {
    const Ref<Node> coin = Assets::Make(key, node);
    const Ref<Animator> turning = coin->Get<Animator>();
    turning->Advance(turning->Find(turning->Current())->length * LookRandom().Real());
    coin->SetWorldPosition(start);
    coin->SetScale(0);
    coin->SetAlpha(0);
    return coin;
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
        Assets::Make("Other/RewardSpacks", icon);
    });
}

Tween AreaEffect::FlyCoin(const char* key, Point start, Ref<Node> icon, int share) {
    const Ref<Node> coin = MakeCoin(key, start + Point{float(LookRandom().Real(-Spread, Spread)), 0});
    Scale(coin, 0.8f, GrowTime);
    Fade(coin, 1, GrowTime);
    return MoveWorld(coin, icon->WorldPosition(), FlyTime)
        .Delay(GrowTime)
        .Ease(Ease::InBack)
        .Then(this, [coin, icon, share] {
            SoundBase::Play("build_coins_end");
            coin->Destroy();
            const Ref<Node> counter = icon ? icon->Parent() : nullptr;
            if (!counter) return;
            if (const Ref<TopBar> bar = counter->Get<TopBar>()) bar->FakeAddNum(share);
            counter->SetScale(0.8f);
            Scale(counter, 1, CoinGap).Ease(Ease::OutBack);
        });
}
