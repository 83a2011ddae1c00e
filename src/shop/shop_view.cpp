// The shop, over everything or as a page of the home: a list of rows, each of its own kind.
#include <algorithm>
#include <optional>

#include "assets/dynamic_image.h"
#include "core/event_bus.h"
#include "core/log_help.h"
#include "core/vl_string.h"
#include "engine/assets/assets.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "rewards/prop_view.h"
#include "services/ads/ads_module.h"
#include "shop/buy_button.h"
#include "shop/gold_pass_module.h"
#include "shop/piggy_bank_conf.h"
#include "shop/piggy_bank_data.h"
#include "shop/shop_conf.h"
#include "shop/store.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/top_bar.h"

namespace {

constexpr IAPProductID ShopList[] = {IAPProductID::Pack1,  IAPProductID::Pack2,  IAPProductID::Pack3,
                                     IAPProductID::Pack4,  IAPProductID::Pack5,  IAPProductID::Pack6,
                                     IAPProductID::Coins1, IAPProductID::Coins2, IAPProductID::Coins3,
                                     IAPProductID::Coins4, IAPProductID::Coins5, IAPProductID::Coins6};
constexpr double PhysicsStep = 0.02;  // seconds

const char* RowOf(const ShopBase& product) {
    constexpr int Treasure = 2, Offer = 3;
    return product.RechargeType == Treasure ? "PrinceTreasure"
           : product.RechargeType == Offer  ? "SpecialOffer"
                                            : "BuyGoldItem";
}

class ShopItemView final : public Component {
public:
    void SetItem(const ShopBase& product) {
        node->SetName(product.ProductID);
        node->Find("GoldNum")->Get<Text>()->SetText(MyInteger::ToThousandth(product.Coins));
        node->Find("ProductName")->Get<Text>()->SetKey(product.ProductName);
        if (!product.ConisIconName.empty()) {
            node->Find("CoinsIcon")->Get<DynamicStringImage>()->SetSpriteByName(product.ConisIconName, "Shop");
        }
        const Ref<Node> mark = node->Find("Subscript");
        mark->SetOn(!product.CornerMark.empty());
        if (mark->IsOn()) mark->Find("Text")->Get<Text>()->SetKey(product.CornerMark);
        node->Find("BuyBtn")->Get<BuyButton>()->Sell(product.ID);
        if (!product.Rewards.empty()) SetRewards(product);
    }

private:
    // Unlimited lives come last and have a place of their own, in the two-line layout only.
    void SetRewards(const ShopBase& product) {
        constexpr size_t LineLength = 3;
        const std::optional<int> lives = product.FinalCount(PropID::InfiniteLife);
        RewardList things = product.Rewards;
        if (lives) things.pop_back();
        const bool isOneLine = things.size() <= LineLength;
        const Ref<Node> one = node->Find("OneLine"), two = node->Find("TwoLine");
        one->SetOn(isOneLine);
        two->SetOn(!isOneLine);
        for (size_t i = 0; i < (isOneLine ? 1 : 2) * LineLength; i++) {
            const Ref<Node> slot =
                (isOneLine ? one : two)
                    ->Find("PropList" + std::to_string(i / LineLength) + "/" + std::to_string(i % LineLength));
            slot->SetOn(i < things.size());
            if (!slot->IsOn()) continue;
            slot->Get<Image>()->SetPicture(PropView::SmallPicture(things[i].id));
            slot->Find("Num")->Get<Text>()->SetText("x" + std::to_string(things[i].count));
        }
        const Ref<Node> duration = node->Find("Duration");
        duration->SetOn(lives && !isOneLine);
        duration->Get<Text>()->SetText(std::to_string(lives.value_or(0) / 3600) + "h");
    }
};
const Registered<ShopItemView> ShopItemViewClass("ShopItemView");

class ShopPiggyBankItem final : public Component {
public:
    void OnCreate() override { EnumEvent::Register(EventDefine::PiggyBankLevelUp, {this, &ShopPiggyBankItem::Show}); }
    void OnEnable() override { Show(); }

private:
    void Show() {
        const auto& bank = DataManager::Get<PiggyBankData>();
        const std::string level = std::to_string(bank.PiggyLevel);
        for (const char* title : {"Title1", "Title2", "Title3", "Title4"})
            node->Find(title)->SetOn(title[5] == level[0]);
        node->Find("Pig")->Get<Image>()->SetPicture("PiggyBank/piggy_icon_10" + level);
        node->Find("GoldNum")->Get<Text>()->SetText(std::to_string(bank.CurBankCoin));
        node->Find("Tip")->SetOn(bank.IsMax);
        node->Find("DiscountBg")->SetOn(bank.IsMax);
        node->Find("DiscountBg/DiscountTxt")
            ->Get<Text>()
            ->SetKey("^piggybank_off", {std::to_string(PiggyTiers().GetDiscount(bank.PiggyLevel))});
        node->Find("BuyBtn")->Get<BuyButton>()->Sell(PiggyTiers().GetShopId(bank.PiggyLevel));
    }
};
const Registered<ShopPiggyBankItem> ShopPiggyBankItemClass("ShopPiggyBankItem");

class ShopView final : public BaseView {
public:
    struct Fields {
        bool isPop = true;  // else a page of the home
    } fields;
    bool IsAllowBlankClick() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        InitShopList();
        _isStarted = true;
        EnumEvent::Register(EventDefine::AdsWatchNumChange, {this, &ShopView::OnAdsWatchNumChange});
        EnumEventIntParam::Register(EventDefine::AdsCacheVideoOK, {this, [this](int) { ShowFreeGold(true); }});
        Store::Instance().OnPricesReceived.Add(
            {this, [] { LogHelp::LogDebug(LogLabel::System, "RequestPricesCompleted !!!!! ShopView"); }});
        OnAdsWatchNumChange();
    }

    void OnEnable() override {
        if (!_isStarted) return;
        if (!fields.isPop) ReinvokeInOnEnable();
        if (_removeAds && DataManager::Get<UserModule>().HasRecharge) _removeAds->SetOn(false);
        JudgeShowGoldPassList();
        JudgeShowShopPiggy();
    }

    void OnDisable() override {
        if (!_isStarted) return;
        StopItemTweens();
        _content->SetAt({0, 0});
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        OnAdsWatchNumChange();
        _gold->UpdateNum();
        if (!fields.isPop) return;
        _moveIn.End();
        if (Style == PopupStyle::None) {  // an overlay has closed; the list is in its place
            Style = PopupStyle::Custom;
            _moveIn = Run(DelayResumeView());
        } else {
            _gold->node->SetScale({1, 0});
            _moveIn = Run(PlayMoveIn());
        }
        UIMgr::Instance->ShopGoldGo = _gold->node;
    }

    void OnShowCompleted() override {}  // frozen until the move-in ends
    void ShowPopupStyle(bool isHide) override {
        BaseView::ShowPopupStyle(isHide);
        LogHelp::LogDebug(LogLabel::System, "SHopView Show!!!!!");
    }
    void HidePopupStyle(std::function<void()> callBack) override {
        ChangeViewState(ViewState::Freeze);
        OnBeforeHideView();
        callBack();
    }

private:
    Ref<Node> AddBuyItem(const std::string& name) { return Assets::Make("ShopItems/" + name, _content); }

    void InitShopList() {
        if (!DataManager::Get<UserModule>().HasRecharge) _removeAds = AddBuyItem("RemoveAbs");
        _freeGoldItem = AddBuyItem("AdFreeGold");
        _piggyBankItem = AddBuyItem("PiggyShop");
        JudgeShowGoldPassList();
        JudgeShowShopPiggy();
        for (const IAPProductID id : ShopList) {
            const ShopBase* product = ConfigMgr::Get<ShopConf>().GetPropBase(id);
            if (product) AddBuyItem(RowOf(*product))->Get<ShopItemView>()->SetItem(*product);
        }
    }

    void JudgeShowGoldPassList() {
        if (!_goldPassItem && GoldPassModule::IsForSale()) _goldPassItem = AddBuyItem("GoldPassShop");
    }
    void JudgeShowShopPiggy() {
        const auto& bank = DataManager::Get<PiggyBankData>();
        _piggyBankItem->SetOn(bank.IsOpenPiggy() && bank.CanBuyPiggyBank());
    }
    void OnAdsWatchNumChange() { ShowFreeGold(DataManager::Get<AdsModule>().IsShownAds); }
    void ShowFreeGold(bool hasVideo) {
        _freeGoldItem->SetOn(hasVideo && DataManager::Get<AdsModule>().HasLeft(FreeVideo::Gold));
    }

    void StopItemTweens() {
        for (const Ref<Node>& item : _content->Children()) {
            KillTweens(item);
            item->SetAt({0, 0});
        }
    }

    Routine DelayResumeView() {
        co_await Seconds(PhysicsStep);
        BaseView::OnShowCompleted();
    }

    // The rows slide in from the right, one after the other. Offsets count from their places in the column.
    Routine PlayMoveIn() {
        constexpr double Shortest = 0.5, Longer = 0.08, Longest = 1;
        constexpr float Away = 920, Apart = 50;
        StopItemTweens();
        int row = 0;
        for (const Ref<Node>& item : _content->Children()) {
            item->SetAt({Away + Apart * float(row), 0});
            MoveAt(item, {0, 0}, std::min(Shortest + Longer * row, Longest))
                .Delay(PhysicsStep * row)
                .Ease(Ease::OutBack);
            row++;
        }
        co_await Seconds(PhysicsStep);
        GoldMoveIn();
        co_await Seconds(PhysicsStep * (row - 1));
        BaseView::OnShowCompleted();
    }

    void GoldMoveIn() {
        const Ref<Node> bar = _gold->node;
        if (!_goldHomeX) _goldHomeX = bar->Position().x;
        KillTweens(bar);
        bar->SetX(*_goldHomeX - 500);
        MoveX(bar, *_goldHomeX, 0.5).Ease(Ease::InOutBack);
        ScaleY(bar, 1, 0.05);
    }

    Part<Node> _content{this, "Scroll View/Viewport/Content"};
    Part<TopBar> _gold{this, "Title/TopGold"};
    Ref<Node> _removeAds, _freeGoldItem, _piggyBankItem, _goldPassItem;
    RoutineHandle _moveIn;
    std::optional<float> _goldHomeX;
    bool _isStarted = false;
};
const Registered<ShopView> ShopViewClass("ShopView");

}  // namespace
