// More lives popup: refill for gold, one life for a rewarded ad, or unlimited lives for money.
#include "core/sec_clock.h"
#include "core/time_util.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/analytics/ta_manager.h"
#include "foundation/cache.h"
#include "foundation/saves/runtime_data.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "level_ui/levels_ready_view.h"
#include "rewards/pay_gold.h"
#include "rewards/pop_ui_effect.h"
#include "services/ads/ads_module.h"
#include "services/ads/watch_ads_btn.h"
#include "shop/buy_button.h"
#include "shop/shop_conf.h"
#include "ui/input_block.h"
#include "ui/popups/ui_mgr.h"

namespace {

constexpr float RefillAlone = -155, RefillBelowVideo = -254;  // y of the refill button

class MoreLivesView final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        InitButton("Refill/RefillBtn", [this] { OnRefillClick(); });
        InitButton("Close", [this] { OnButtonClose(); });
        for (Text* cost : {&*_cost, &*_ashCost}) cost->SetText(std::to_string(GetBuyFullLivesCost()));
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        ShowGoldBar();
        ShowEnergyBar(false);
        _isFlying = false;
        UpdateEnergy();
        _clock->Sample("Clock");
        _clock->Stop();
        if (Ads().IsShownAds) {
            ShowWatchADBtn();
        } else {
            HideWatchADBtn();
        }
        Runtime().ShopOpenScene = TAPayScene::MainLifeStore;
        _buyUnlimited->Sell(IAPProductID::UnlimiteLives2HR,
                            Cache.IsGameScene() ? TAPayScene::OutOfLives : TAPayScene::MainLifeStore);
        ShowHearts(true);
    }

    void OnEnable() override { SecClock::AddListener({this, &MoreLivesView::OnClolkUpdate}); }
    void OnDisable() override { SecClock::RemoveListener({this, &MoreLivesView::OnClolkUpdate}); }
    void FreezeOperation() override { EnableButtons(false); }
    void RecoverOperation() override { EnableButtons(true); }

    // The lives are already granted; the counter updates when the flying heart lands.
    void FlyLives(Ref<Node> from) {
        if (!node->IsActive()) return;  // a video's reward may arrive after the store was closed or covered
        _isFlying = true;
        PopUIEffect::Instance->GetEnergyFly(from, PopMask->Find("Top/TopNode/TopEnergy/Icon")).Then(this, [this] {
            _isFlying = false;
            UpdateEnergy();
        });
    }

    void OnShowCompleted() override {
        BaseView::OnShowCompleted();
        if (UIMgr::ViewCount() > 1 && Style == PopupStyle::Bounce) Style = PopupStyle::MoveOutRight;  // leads back
    }
    void ShowPopupStyle(bool isHide) override {
        BaseView::ShowPopupStyle(isHide);
        for (const BarKind bar : {BarKind::Gold, BarKind::Energy}) TopBars::MoveIn(PopMask, bar);
    }
    void HidePopupStyle(std::function<void()> callBack) override {
        if (Style == PopupStyle::MoveOutRight || Style == PopupStyle::Bounce) {
            for (const BarKind bar : {BarKind::Gold, BarKind::Energy}) TopBars::MoveOut(PopMask, bar);
        }
        BaseView::HidePopupStyle(std::move(callBack));
    }
    void HideInFade() override {
        BaseView::HideInFade();
        ShowHearts(false);
    }

private:
    enum class LifeStatus { None, Normal, Full, Unlimited };
    static int GetBuyFullLivesCost() { return GlobalConf::GetInt(GlobalConfig::BuyFullLives); }

    void OnClolkUpdate() {
        if (_clock->node->IsActive() && !_clock->IsPlaying()) _clock->Play("Clock");
        UpdateEnergy();
    }

    void UpdateEnergy() {
        if (_isFlying) return;
        SetLifeStatus(User().HasInfiniteEnergy() ? LifeStatus::Unlimited
                      : User().IsFull()          ? LifeStatus::Full
                                                 : LifeStatus::Normal);
        _lives->SetText(std::to_string(User().GetEnergy()));
        if (_lifeStatus == LifeStatus::Normal) _time->SetText(TimeUtil::SecStringFormat(User().GetRecoverTime()));
    }

    void SetLifeStatus(LifeStatus status) {
        if (std::exchange(_lifeStatus, status) == status) return;
        const bool isRecovering = status == LifeStatus::Normal;
        _refill->SetOn(isRecovering);
        _refillAsh->SetOn(!isRecovering);
        _time->node->SetOn(isRecovering);
        _unlimited->SetOn(status == LifeStatus::Unlimited);
        _lives->node->SetOn(status != LifeStatus::Unlimited);
        _tip->SetKey(isRecovering ? "^life_cd_tip" : "^life_full");
        _watchAd->Get<WatchAdsBtn>()->OnResetStatus();
    }

    void ShowWatchADBtn() {
        _watchAd->SetOn(true);
        PlaceRefill(RefillBelowVideo);
    }
    void HideWatchADBtn() {
        _watchAd->SetOn(false);
        PlaceRefill(RefillAlone);
    }
    void PlaceRefill(float y) {
        for (Node* refill : {&*_refill, &*_refillAsh}) refill->SetY(y);
    }
    void ShowHearts(bool areShown) {
        _heartFx->SetOn(areShown);
        _limitHeartFx->SetOn(areShown);
    }
    void EnableButtons(bool areEnabled) {
        for (Button* button : {&*_refillBtn, &*_watchBtn, &*_buyBtn}) button->SetEnabled(areEnabled);
    }

    // A pre-level popup lower in the stack reappears by itself; otherwise the retry popup must be opened.
    void OnButtonClose() {
        if (Cache.IsGameScene() && UIMgr::ViewCount() == 1) UIMgr::Instance->RegisterCloseEvent(&ShowRetry);
    }

    void OnRefillClick() {
        if (IsBlocked(Input::Buttons) || User().IsFull()) return;
        const int price = GetBuyFullLivesCost();
        if (!PayGoldOrOpenShop(*this, price)) {
            Runtime().ShopOpenScene = TAPayScene::OutOfLives;
            return;
        }
        User().AddEnergy(UserModule::GetMaxEnergy(), true);
        TAManager::CoinsChanged({TACoinConsume::RefillLives, price});
        FlyLives(_refillTip);
    }

    Part<Node> _refill{this, "Refill"}, _refillAsh{this, "RefillAsh"}, _watchAd{this, "WatchAD"};
    Part<Node> _unlimited{this, "Life/Unlimited"}, _refillTip{this, "Refill/RefillBtn/Tip"};
    Part<Text> _cost{this, "Refill/RefillBtn/Cost"}, _ashCost{this, "RefillAsh/Cost"};
    Part<Node> _heartFx{this, "FX_UI_Heart"}, _limitHeartFx{this, "BuyUnlimitedLives/UI_UnlimitedHeart"};
    Part<Text> _lives{this, "Life/Num"}, _tip{this, "CdTipText"}, _time{this, "ClockNode/CdTime"};
    Part<Animator> _clock{this, "ClockNode/CdTime/Clock"};
    Part<Button> _refillBtn{this, "Refill/RefillBtn"}, _watchBtn{this, "WatchAD/WatchBtn"};
    Part<Button> _buyBtn{this, "BuyUnlimitedLives/BuyBtn"};
    Part<BuyButton> _buyUnlimited{this, "BuyUnlimitedLives/BuyBtn"};
    LifeStatus _lifeStatus = LifeStatus::None;
    bool _isFlying = false;
};
const Registered<MoreLivesView> MoreLivesViewClass("MoreLivesView");

class MoreLivesAdsBtn final : public WatchAdsBtn {
public:
    MoreLivesAdsBtn() : WatchAdsBtn(FreeVideo::Lives) {}
    void OnWatchCompleted() override {
        Grant();
        WatchAdsBtn::OnWatchCompleted();
        node->GetAbove<MoreLivesView>()->FlyLives(_tip);
    }
    Action RewardWithoutWatcher() override { return &Grant; }

private:
    static void Grant() {
        User().AddEnergy(1, true);
        CountVideo(FreeVideo::Lives, TAVideoAdScene::FreeLife);
    }
    WatchBtnStatus GetStatus() const override {
        return User().IsFull() ? WatchBtnStatus::Full : WatchAdsBtn::GetStatus();
    }
    void EnterStatus(WatchBtnStatus status) override {
        WatchAdsBtn::EnterStatus(status);
        if (status == WatchBtnStatus::Full) OnEnterFull();
        _watchText->SetOn(status == WatchBtnStatus::Full || status == WatchBtnStatus::Normal);
    }
    void OnEnterFull() {
        for (const Ref<Node>& part : {_normal.Get(), _coolDown.Get(), _waiting.Get()}) part->SetOn(false);
        _gray->SetOn(true);
    }
    void OnWatchClicked() override {
        if (!User().IsFull()) WatchAdsBtn::OnWatchClicked();
    }

    Part<Node> _watchText{this, "WatchBtn-Ash/WatchText"}, _tip{this, "WatchBtn/Tip"};
};
const Registered<MoreLivesAdsBtn> MoreLivesAdsBtnClass("MoreLivesAdsBtn");

}  // namespace
