// Seasonal offer UI: the button on the home screen and in the wardrobe, and one popup class for all seasons.
#include "assets/aab_define.h"
#include "assets/webp_async_loader.h"
#include "core/event_bus.h"
#include "core/time_util.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/saves/runtime_data.h"
#include "foundation/tables/config_mgr.h"
#include "home/arrival/home_task.h"
#include "home/pages/home_icon.h"
#include "home/pages/main_view.h"
#include "home/wardrobe/role_cloths_view.h"
#include "rewards/prop_view.h"
#include "scenes/loading_mgr.h"
#include "shop/buy_button.h"
#include "shop/seasonal_gift.h"
#include "shop/shop_conf.h"
#include "ui/main_task_controller.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/countdown.h"

namespace {

void StartClock(Countdown& clock, SeasonalGift& gift) {
    clock.StartOffer([&gift] { return gift.EndDate - TimeUtil::Now(); }, [&gift] { gift.FinishWhenOver(); });
}

class SeasonalGiftButton final : public HomeIcon {
public:
    struct Fields {
        GiftSeason season{};
    } fields;
    bool IsOpen() override { return GiftOf(fields.season).IsRunning; }
    void OnPress() override { OpenPopup({GiftOf(fields.season).season.view}); }
    void OnCreate() override {
        EnumEvent::Register(GiftOf(fields.season).season.finishEvent, {this, &HomeIcon::Judge});
    }
    void OnEnable() override {
        Run(DrawAttention(_picture));
        StartClock(*_time, GiftOf(fields.season));
    }

private:
    Part<Image> _picture{this, "Icon"};
    Part<Countdown> _time{this, "ShowTxt"};
};
const Registered<SeasonalGiftButton> SeasonalGiftButtonClass("SeasonalGiftButton");

template <GiftSeason Season>
constexpr HomeTaskExtras Begin = {.begin = [] {
    SeasonalGift& gift = GiftOf(Season);
    if (!gift.IsRunning) gift.Open();
    gift.SetNextPopTime();
}};
template <GiftSeason Season>
bool IsWanted() {
    constexpr const char* Backgrounds[] = {AABDefine::ChristmasBg, AABDefine::NewYearBg, AABDefine::ValentineBg};
    const SeasonalGift& gift = GiftOf(Season);
    if (!gift.IsWanted()) return false;
    WebpAsyncLoader::Instance().TryPrepare(Backgrounds[size_t(Season)]);
    UIMgr::Instance->TryPrepareView(gift.season.view);
    return true;
}
using enum GiftSeason;
const HomeTask MainTaskChristmas(EMainTaskType::ChristmasGift, IsWanted<Christmas>, {"ChristmasGiftView"},
                                 Begin<Christmas>);
const HomeTask MainTaskNewYear(EMainTaskType::NewYearGift, IsWanted<NewYear>, {"NewYearGiftView"}, Begin<NewYear>);
const HomeTask MainTaskValentine(EMainTaskType::ValentineGift, IsWanted<Valentine>, {"ValentineGiftView"},
                                 Begin<Valentine>);

class SeasonalGiftView final : public BaseView {
public:
    struct Fields {
        GiftSeason season{};
    } fields;
    bool IsNeedConClude() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        SeasonalGift& gift = GiftOf(fields.season);
        StartClock(*_clock, gift);
        const Ref<Node> ofLevel = node->Find("RewardRoot" + std::to_string(gift.RewardLevel));
        const Ref<Node> things = ofLevel ? ofLevel : node->Find("Rewards");
        things->SetOn(true);
        ShowPack("1", gift.Product(1), gift.IsBuyGift1, things);
        ShowPack("2", gift.Product(2), gift.IsBuyGift2, things);
        InitButton("ClothesPreview", [this] { Preview(); });
    }

private:
    void ShowPack(const std::string& pack, IAPProductID id, bool isSold, Ref<Node> things) {
        const Ref<Node> buy = node->Find("BuyBtn" + pack), discount = node->Find("Discount" + pack);
        const ShopBase* product = ConfigMgr::Get<ShopConf>().GetPropBase(id);
        buy->SetOn(!isSold && product);
        discount->SetOn(!isSold && product);
        node->Find("Sold" + pack)->SetOn(isSold);
        if (!product) return;
        buy->Get<BuyButton>()->Sell(id, GiftOf(fields.season).season.payScene);
        discount->Find("DiscountTxt")->Get<Text>()->SetKey("^piggybank_off", {std::to_string(product->Discount)});
        RewardList rewards = {{PropID::Gold, product->Coins}};
        for (const Reward& reward : product->Rewards) {
            if (reward.id != PropID::RoleClothes) rewards.push_back(reward);  // the preview shows the outfit
        }
        PropView::ShowList(things->Find(pack), rewards);
    }

    // Opens the wardrobe with the offer's outfit tried on.
    void Preview() {
        const int outfit = GiftOf(fields.season).season.outfit;
        const auto dress = [outfit] {
            if (!RoleClothsView::Instance) Runtime().SetInitClothesIndex(outfit);
            MainView::Instance->MoveToClothesView();
            if (Runtime().InitClothesIndex() == -1) RoleClothsView::Instance->DressByIndex(outfit);
        };
        Style = PopupStyle::None;
        MainTaskController::ClearTaskQueue();
        MainTaskCallBack();
        OnCloseClicked();  // first, since closing enables the back key that the curtain disables
        if (!HomeView::Instance->IsUIOut()) return dress();
        LoadingMgr::ShowLoadingView();
        HomeView::Instance->SetMoveInCallBack([dress] {
            dress();
            LoadingMgr::DelayHideLoadingView(1);
        });
    }

    Part<Countdown> _clock{this, "ClockBg"};
};
const Registered<SeasonalGiftView> SeasonalGiftViewClass("SeasonalGiftView");

}  // namespace
