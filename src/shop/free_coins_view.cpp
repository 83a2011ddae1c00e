// Free coins popup: coins for a rewarded ad, doubled for a second ad. The daily limit counts them when collected.
#include "engine/clips/clip_player.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "engine/text/text.h"
#include "foundation/analytics/ta_manager.h"
#include "foundation/cache.h"
#include "home/pages/main_view.h"
#include "inventory/prop_module.h"
#include "rewards/area_effect.h"
#include "rewards/effect_mgr.h"
#include "scenes/loading_mgr.h"
#include "services/ads/ads_module.h"
#include "services/ads/watch_ads_btn.h"
#include "ui/popups/ui_mgr.h"

namespace {

constexpr int Coins = 50, DoubledCoins = 100;

void GrantFreeCoins(int coins, bool updatesCounters) {
    Inventory().Add(PropID::Gold, coins, updatesCounters);
    Ads().Count(FreeVideo::Gold);
    TAManager::CoinsChanged({TACoinBonus::CoinStoreVideo, coins});
}

void ReportVideo(TAVideoAdScene scene) {
    TAManager::VideoAdCompleted({scene, Ads().FreeGoldNum});
}

// The rewarded ad button that opens the popup.
class FreeGoldAdsBtn final : public WatchAdsBtn {
public:
    FreeGoldAdsBtn() : WatchAdsBtn(FreeVideo::Gold) {}
    void OnWatchClicked() override {
        _scene = World::Scene();
        WatchAdsBtn::OnWatchClicked();
    }
    void OnWatchCompleted() override {
        WatchAdsBtn::OnWatchCompleted();
        // A late reward may arrive on the loading screen or in the next scene, where the popup has no place.
        if (LoadingMgr::HasLeft(_scene)) return GrantWithoutPopup();
        const Ref<UIMgr> ui = UIMgr::Instance;
        // In a level, the popup of an earlier late reward stays as it is; at home it pays its coins and opens anew.
        const Ref<BaseView> top = ui->GetTopView();
        if (Cache.IsGameScene() && top && top->node->Name() == "FreeCoins") return GrantWithoutPopup();
        ReportVideo(TAVideoAdScene::MainCoinStore);
        if (!ui->HasPopView() && MainView::Instance) MainView::Instance->OnBackMain();
        if (Cache.IsGameScene()) ui->ChangeTopViewStyle(PopupStyle::None);
        ui->PopView("FreeCoins", Cache.IsGameScene() ? PopType::Overlay : PopType::CloseAll, PopupStyle::Bounce);
    }

    Action RewardWithoutWatcher() override { return &GrantWithoutPopup; }

private:
    static void GrantWithoutPopup() {
        ReportVideo(TAVideoAdScene::MainCoinStore);
        GrantFreeCoins(Coins, true);
    }

    Ref<Node> _scene;  // in which the video was started
};

class FreeCoinsView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }
    bool IsAllowBlankClick() const override { return _rewardCoinNum >= DoubledCoins; }
    int GetFreeCoinNum() const { return _rewardCoinNum; }  // still to be collected

    void StartInit() override {
        BaseView::StartInit();
        for (const char* button : {"Collect1", "Collect2"}) InitButton(button, [this] { OnCloseClicked(); });
        ShowAmount();
        Run(Rise());
    }

    void OnWatchCompleted() {
        _collect1->SetOn(false);
        _collect2->SetOn(true);
        _rewardCoinNum = DoubledCoins;
        _giftBox->Play("Ani_BlueGfitDouble");
        ShowAmount();
        Sequence(this).Append(Scale(_coins, 1.3f, 0.5)).Append(Scale(_coins, 1, 0.3));
    }

    void OnCloseClicked() override {
        const int coins = std::exchange(_rewardCoinNum, 0);
        if (coins == 0) return;
        GrantFreeCoins(coins, false);
        AreaEffect::Instance->Run(Fly(_coins->WorldPosition(), coins));
        _coins->SetOn(false);               // the shower's "+N" grows in its place
        UIMgr::Instance->CloseView(*this);  // it may be outside the view stack
    }

    // Another popup or a level may replace it before the coins are collected.
    void OnBeforeRecycle() override {
        if (const int coins = std::exchange(_rewardCoinNum, 0)) GrantFreeCoins(coins, true);
    }

private:
    void ShowAmount() { _coins->Get<Text>()->SetText(std::to_string(GetFreeCoinNum())); }

    Routine Rise() {
        constexpr float Height = 143;
        co_await Seconds(0.5);
        MoveY(_coins, Height, 0.5);
        Scale(_coins, 1, 0.5);
    }

    // Static, since it outlives the popup. The home reopens a pending joker popup when the coins have landed.
    static Routine Fly(Point start, int coins) {
        const Ref<UIMgr> ui = UIMgr::Instance;
        const bool isShop = Cache.IsGameScene() && ui->ShopGoldGo;
        const FlyTarget icon = isShop ? ui->ShopGoldGo->Find("Icon") : EffectMgr::FindFlyTarget(PropID::Gold);
        const InputBlock block = Block(Input::Touches);
        const Tween coinFlight = AreaEffect::Instance->GoldEffectPopUI(start, icon, coins);
        co_await coinFlight;
    }

    Part<Node> _coins{this, "Num"}, _collect1{this, "Collect1"}, _collect2{this, "Collect2"};
    Part<Animator> _giftBox{this, "GiftBox"};
    int _rewardCoinNum = Coins;
};

class DoubleGoldAdsBtn final : public WatchAdsBtn {
public:
    DoubleGoldAdsBtn() : WatchAdsBtn(FreeVideo::Gold) {}
    bool HasWatchNum() const override { return true; }  // only collecting counts against the limit
    void OnWatchCompleted() override {
        _normal->SetOn(false);
        node->SetOn(false);
        const Ref<FreeCoinsView> view = node->GetAbove<FreeCoinsView>();
        if (!view) return;
        if (view->GetFreeCoinNum() == 0) return GrantRest();  // it is closing
        view->OnWatchCompleted();
        ReportVideo(TAVideoAdScene::MainCoinStoreDouble);
    }
    Action RewardWithoutWatcher() override { return &GrantRest; }

private:
    // The first coins have been collected, and counted against the limit.
    static void GrantRest() {
        constexpr int Rest = DoubledCoins - Coins;
        Inventory().Add(PropID::Gold, Rest, true);
        TAManager::CoinsChanged({TACoinBonus::CoinStoreVideo, Rest});
        ReportVideo(TAVideoAdScene::MainCoinStoreDouble);
    }
};

const Registered<FreeGoldAdsBtn> FreeGoldAdsBtnClass("FreeGoldAdsBtn");
const Registered<FreeCoinsView> FreeCoinsViewClass("FreeCoinsView");
const Registered<DoubleGoldAdsBtn> DoubleGoldAdsBtnClass("DoubleGoldAdsBtn");

}  // namespace
