// The shop, as a popup or as a page of the home screen: a scrolling list of product rows.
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
        _gold->SetText(MyInteger::ToThousandth(product.Coins));
        _name->SetKey(product.ProductName);
        if (!product.ConisIconName.empty()) {
            _icon->SetSpriteByName(product.ConisIconName, "Shop");
        }
        _mark->SetOn(!product.CornerMark.empty());
        if (_mark->IsOn()) _markText->SetKey(product.CornerMark);
        _buy->Sell(product.ID);
        if (!product.Rewards.empty()) SetRewards(product);
    }

private:
    // Unlimited lives come last and have their own slot, in the two-line layout only.
    void SetRewards(const ShopBase& product) {
        constexpr size_t LineLength = 3;
        const std::optional<int> lives = product.FinalCount(PropID::InfiniteLife);
        RewardList items = product.Rewards;
        if (lives) items.pop_back();
        const bool isOneLine = items.size() <= LineLength;
        _oneLine->SetOn(isOneLine);
        _twoLines->SetOn(!isOneLine);
        for (size_t i = 0; i < (isOneLine ? 1 : 2) * LineLength; i++) {
            const Ref<Node> slot =
                (isOneLine ? _oneLine : _twoLines)
                    ->Find("PropList" + std::to_string(i / LineLength) + "/" + std::to_string(i % LineLength));
            slot->SetOn(i < items.size());
            if (!slot->IsOn()) continue;
            slot->Get<Image>()->SetPicture(PropView::SmallPicture(items[i].id));
            slot->Find("Num")->Get<Text>()->SetText("x" + std::to_string(items[i].count));
        }
        _duration->node->SetOn(lives && !isOneLine);
        _duration->SetText(std::to_string(lives.value_or(0) / 3600) + "h");
    }

    Part<Text> _gold{this, "GoldNum"}, _name{this, "ProductName"}, _markText{this, "Subscript/Text"};
    Part<DynamicStringImage> _icon{this, "CoinsIcon"};
    Part<Node> _mark{this, "Subscript"};
    Part<BuyButton> _buy{this, "BuyBtn"};
    // Rows that sell only coins don't have these.
    Part<Node> _oneLine{this, "OneLine", Need::Optional}, _twoLines{this, "TwoLine", Need::Optional};
    Part<Text> _duration{this, "Duration", Need::Optional};
};
const Registered<ShopItemView> ShopItemViewClass("ShopItemView");

class ShopPiggyBankItem final : public Component {
public:
    void OnCreate() override { EnumEvent::Register(EventDefine::PiggyBankLevelUp, {this, &ShopPiggyBankItem::Show}); }
    void OnEnable() override { Show(); }

private:
    void Show() {
        const auto& bank = PiggyBank();
        const std::string level = std::to_string(bank.PiggyLevel);
        for (int i = 0; i < int(std::size(_titles)); i++) _titles[i]->SetOn(i + 1 == bank.PiggyLevel);
        _pig->SetPicture("PiggyBank/piggy_icon_10" + level);
        _gold->SetText(std::to_string(bank.CurBankCoin));
        _fullTip->SetOn(bank.IsMax);
        _discountBg->SetOn(bank.IsMax);
        _discount->SetKey("^piggybank_off", {std::to_string(PiggyTiers().GetDiscount(bank.PiggyLevel))});
        _buy->Sell(PiggyTiers().GetShopId(bank.PiggyLevel));
    }

    Part<Node> _titles[4] = {{this, "Title1"}, {this, "Title2"}, {this, "Title3"}, {this, "Title4"}};
    Part<Node> _fullTip{this, "Tip"}, _discountBg{this, "DiscountBg"};
    Part<Text> _gold{this, "GoldNum"}, _discount{this, "DiscountBg/DiscountTxt"};
    Part<Image> _pig{this, "Pig"};
    Part<BuyButton> _buy{this, "BuyBtn"};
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
        if (_removeAds && User().HasRecharge) _removeAds->SetOn(false);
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
        if (Style == PopupStyle::None) {  // an overlay has closed; the list is already in position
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
        if (!User().HasRecharge) _removeAds = AddBuyItem("RemoveAbs");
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
        const auto& bank = PiggyBank();
        _piggyBankItem->SetOn(bank.IsOpenPiggy() && bank.CanBuyPiggyBank());
    }
    void OnAdsWatchNumChange() { ShowFreeGold(Ads().IsShownAds); }
    void ShowFreeGold(bool hasVideo) { _freeGoldItem->SetOn(hasVideo && Ads().HasLeft(FreeVideo::Gold)); }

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

    // The rows slide in from the right, one after another. Offsets are relative to their layout positions.
    Routine PlayMoveIn() {
        constexpr double MinTime = 0.5, TimePerRow = 0.08, MaxTime = 1;
        constexpr float OffsetPerRow = 50;
        const float startOffset = 920 + (node->GetSize().width - 1080) / 2;
        StopItemTweens();
        int row = 0;
        for (const Ref<Node>& item : _content->Children()) {
            item->SetAt({startOffset + OffsetPerRow * float(row), 0});
            MoveAt(item, {0, 0}, std::min(MinTime + TimePerRow * row, MaxTime))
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
