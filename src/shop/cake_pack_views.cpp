// Cake pack UI: the home button, the offer popup and the strip in the out-of-moves popup.
#include "core/event_bus.h"
#include "core/log_help.h"
#include "core/time_util.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/analytics/ta_events.h"
#include "foundation/cache.h"
#include "foundation/tables/config_mgr.h"
#include "home/arrival/home_task.h"
#include "home/pages/home_icon.h"
#include "inventory/prop_classify.h"
#include "level_ui/ready_panel.h"
#include "rewards/prop_view.h"
#include "shop/buy_button.h"
#include "shop/cake_pack_module.h"
#include "shop/shop_conf.h"
#include "ui/popups/base_view.h"
#include "ui/widgets/countdown.h"

namespace {

void StartCakeClock(Countdown& clock) {
    clock.StartOffer([] { return CakePack().CakeFinishTime - TimeUtil::Now(); }, [] { CakePack().CloseWhenOver(); });
}

// Fills in the pack's contents, countdown and price. Returns its items other than coins and lives.
RewardList ShowPack(Ref<Node> page, const char* coins, TAPayScene scene) {
    const ShopBase* product = ConfigMgr::Get<ShopConf>().GetPropBase(CakePack().Product());
    if (!product) return {};
    const PropClassify items(product->Rewards);
    page->Find(coins)->Get<Text>()->SetText(std::to_string(product->Coins));
    page->Find("DiscountBg/DiscountTxt")->Get<Text>()->SetKey("^piggybank_off", {std::to_string(product->Discount)});
    page->Find("LifeReward")->SetOn(items.HasUnlimitedLife());
    if (items.HasUnlimitedLife()) {
        PropView::Show(page->Find("LifeReward"), PropID::InfiniteLife, items.UnlimitedLifeTime);
    }
    page->Find("BuyBtn")->Get<BuyButton>()->Sell(product->ID, scene);
    StartCakeClock(*page->Find("ClockBg")->Get<Countdown>());
    return ToRewards(items.Props);
}

class CakePackButton final : public HomeIcon {
public:
    bool IsOpen() override {
        LogHelp::LogDebug(LogLabel::System, "JudgeShowCakePackIcon");
        return CakePack().IsOpenCakePack;
    }
    void OnPress() override { HomeView::Instance->Open({"CakePackview"}); }
    void OnCreate() override { EnumEvent::Register(EventDefine::CakePackFinish, {this, &HomeIcon::Judge}); }
    void OnEnable() override {
        Run(DrawAttention(_picture));
        StartCakeClock(*_time);
    }

private:
    Part<Image> _picture{this, "Cake"};
    Part<Countdown> _time{this, "ShowTxt"};
};
const Registered<CakePackButton> CakePackButtonClass("CakePackButton");

const HomeTask MainTaskCakePack(EMainTaskType::CakePage, [] { return CakePack().CanOpenActivity; }, {"CakePackview"});

class CakePackView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }
    void StartInit() override {
        BaseView::StartInit();
        if (!CakePack().IsOpenCakePack) {
            CakePack().OpenCakePack();
        } else if (CakePack().CanOpenActivity) {
            CakePack().ContinueCakePack();
        }
        CakePack().SetCanShowInPlayOn(false);
        JudgeIcon("CakePackButton");
        const RewardList items =
            ShowPack(node, "CoinNum", Cache.IsGameScene() ? TAPayScene::PlayOn : TAPayScene::BuyCakePack);
        const auto half = items.begin() + std::ptrdiff_t((items.size() + 1) / 2);
        if (items.size() == 2) {
            PropView::ShowList(_middle, items);
        } else {
            PropView::ShowList(_up, {items.begin(), half});
            PropView::ShowList(_down, {half, items.end()});
        }
    }

private:
    Part<Node> _middle{this, "RewardPanel/RewardRootMiddle"}, _up{this, "RewardPanel/RewardRootUp"};
    Part<Node> _down{this, "RewardPanel/RewardRootDown"};
};
const Registered<CakePackView> CakePackViewClass("CakePackView");

// The strip in the out-of-moves popup.
class BuyCakePackView final : public ReadyPanel {
public:
    bool IsWanted() override { return CakePack().IsOpenCakePack; }
    void OnCreate() override {
        EnumEvent::Register(EventDefine::CakePackFinish, {this, [this] { node->SetOn(IsWanted()); }});
    }
    void Refresh() override { PropView::ShowList(_things, ShowPack(node, "GoldReward/RewardNum", TAPayScene::PlayOn)); }
    void ClearIAPForView() override {
        LogHelp::LogDebug(LogLabel::System, "ClearIAPForView!!!!");
        _buy->CleanIAP();
    }

private:
    Part<Node> _things{this, "RewardPanel"};
    Part<BuyButton> _buy{this, "BuyBtn"};
};
const Registered<BuyCakePackView> BuyCakePackViewClass("BuyCakePackView");

}  // namespace
