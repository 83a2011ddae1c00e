// Lives for gold, for a video, or endless ones for money.
#include "core/sec_clock.h"
#include "core/time_util.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/cache.h"
#include "foundation/data_manager.h"
#include "foundation/global_conf.h"
#include "foundation/global_config.h"
#include "foundation/ta_manager.h"
#include "foundation/user_module.h"
#include "rewards/pop_ui_effect.h"
#include "rewards/prop_module.h"
#include "services/watch_ads_btn.h"
#include "shop/buy_button.h"
#include "shop/shop_conf.h"
#include "ui/ui_mgr.h"

namespace {

constexpr float RefillAlone = -155, RefillBelowVideo = -254;  // its place

UserModule& User() {
    return DataManager::Get<UserModule>();
}

class MoreLivesView final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        InitButton("Refill/RefillBtn", [this] { OnRefillClick(); });
        const std::string price = std::to_string(Price());
        for (const char* cost : {"Refill/RefillBtn/Cost", "RefillAsh/Cost"})
            node->Find(cost)->Get<Text>()->SetText(price);
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        ShowGoldBar();
        ShowEnergyBar(false);
        _isFlying = false;
        SwitchEnergyStatus();
        const bool hasVideo = DataManager::Get<AdsModule>().IsShownAds;
        _watchAd->SetOn(hasVideo);
        for (Node* refill : {&*_refill, &*_refillAsh}) refill->SetY(hasVideo ? RefillBelowVideo : RefillAlone);
        DataManager::Runtime().ShopOpenScene = TAPayScene::MainLifeStore;
        _buyUnlimited->Sell(IAPProductID::UnlimiteLives2HR,
                            Cache.IsGameScene() ? TAPayScene::OutOfLives : TAPayScene::MainLifeStore);
    }

    void OnEnable() override { SecClock::AddListener({this, &MoreLivesView::SwitchEnergyStatus}); }
    void OnDisable() override { SecClock::RemoveListener({this, &MoreLivesView::SwitchEnergyStatus}); }

    void SwitchEnergyStatus() {
        if (_isFlying) return;
        const bool isUnlimited = User().HasInfiniteEnergy(), isFull = isUnlimited || User().IsFull();
        _refill->SetOn(!isFull);
        _refillAsh->SetOn(isFull);
        _time->SetOn(!isFull);
        _unlimited->SetOn(isUnlimited);
        _lives->node->SetOn(!isUnlimited);
        _lives->SetText(std::to_string(User().GetEnergy()));
        _tip->SetKey(isFull ? "^life_full" : "^life_cd_tip");
        if (!isFull) _time->Find("CdTime")->Get<Text>()->SetText(TimeUtil::SecStringFormat(User().GetRecoverTime()));
    }

    // Lives that the player has got already, to their counter.
    void FlyLives(Ref<Node> from) {
        _isFlying = true;
        PopUIEffect::Instance->GetEnergyFly(from, PopMask->Find("Top/TopNode/TopEnergy/Icon")).Then(this, [this] {
            _isFlying = false;
            SwitchEnergyStatus();
            _watchAd->Get<WatchAdsBtn>()->OnResetStatus();
        });
    }

    void OnShowCompleted() override {
        BaseView::OnShowCompleted();
        const bool leadsBack = UIMgr::ViewCount() > 1 && Style == PopupStyle::Bounce;
        if (leadsBack || Style == PopupStyle::MoveInRight) Style = PopupStyle::MoveOutRight;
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

private:
    static int Price() { return GlobalConf::GetInt(GlobalConfig::BuyFullLives); }

    void OnRefillClick() {
        if (Cache.Freeze || User().IsFull()) return;
        if (!DataManager::Get<PropModule>().Sub(PropID::Gold, Price())) {
            DataManager::Runtime().ShopOpenScene = TAPayScene::OutOfLives;
            Style = PopupStyle::None;
            UIMgr::Instance->PopShopView();
            return;
        }
        User().AddEnergy(UserModule::MaxEnergy, true);
        TAManager::CoinsChanged({TACoinConsume::RefillLives, Price()});
        FlyLives(node->Find("Refill/RefillBtn/Tip"));
    }

    Part<Node> _refill{this, "Refill"}, _refillAsh{this, "RefillAsh"}, _watchAd{this, "WatchAD"};
    Part<Node> _time{this, "ClockNode"}, _unlimited{this, "Life/Unlimited"};
    Part<Text> _lives{this, "Life/Num"}, _tip{this, "CdTipText"};
    Part<BuyButton> _buyUnlimited{this, "BuyUnlimitedLives/BuyBtn"};
    bool _isFlying = false;
};
const Registered<MoreLivesView> MoreLivesViewClass("MoreLivesView");

class MoreLivesAdsBtn final : public WatchAdsBtn {
public:
    MoreLivesAdsBtn() : WatchAdsBtn(FreeVideo::Lives) {}
    void OnWatchCompleted() override {
        User().AddEnergy(1, true);
        CountVideo(TAVideoAdScene::FreeLife);
        WatchAdsBtn::OnWatchCompleted();
        node->GetAbove<MoreLivesView>()->FlyLives(_tip);
    }

private:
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
