// The shop, over everything or as a page of the home: a list of rows, each of its own kind.
#include <array>

#include "core/event_bus.h"
#include "core/vl_string.h"
#include "engine/assets/assets.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "foundation/user_module.h"
#include "rewards/prop_view.h"
#include "services/ads_module.h"
#include "shop/buy_button.h"
#include "shop/gold_pass_module.h"
#include "shop/piggy_bank_conf.h"
#include "shop/piggy_bank_data.h"
#include "shop/shop_conf.h"
#include "ui/top_bar.h"
#include "ui/ui_mgr.h"

namespace {

// Rows that aren't always there, above the products.
const struct {
    const char* row;
    bool (*isShown)();
} Extras[] = {
    {"ShopItems/RemoveAbs", [] { return !DataManager::Get<UserModule>().HasRecharge; }},
    {"ShopItems/AdFreeGold",
     [] {
         const auto& ads = DataManager::Get<AdsModule>();
         return ads.IsShownAds && ads.HasLeft(FreeVideo::Gold);
     }},
    {"ShopItems/PiggyShop",
     [] {
         const auto& bank = DataManager::Get<PiggyBankData>();
         return bank.IsPiggy && bank.CanBuyPiggyBank();
     }},
    {"ShopItems/GoldPassShop", GoldPassModule::IsForSale},
};
constexpr std::array<IAPProductID, 2> Series = {IAPProductID::Pack1, IAPProductID::Coins1};
constexpr int SeriesLength = 6;

const char* RowOf(const ShopBase& product) {
    constexpr int Treasure = 2, Offer = 3;
    return product.RechargeType == Treasure ? "ShopItems/PrinceTreasure"
           : product.RechargeType == Offer  ? "ShopItems/SpecialOffer"
                                            : "ShopItems/BuyGoldItem";
}

class ShopItemView final : public Component {
public:
    void SetItem(const ShopBase& product) {
        node->SetName(product.ProductID);
        node->Find("GoldNum")->Get<Text>()->SetText(MyInteger::ToThousandth(product.Coins));
        node->Find("ProductName")->Get<Text>()->SetKey(product.ProductName);
        if (!product.ConisIconName.empty()) {
            node->Find("CoinsIcon")->Get<Image>()->SetPicture("Shop/" + product.ConisIconName);
        }
        const Ref<Node> mark = node->Find("Subscript");
        mark->SetOn(!product.CornerMark.empty());
        if (mark->IsOn()) mark->Find("Text")->Get<Text>()->SetKey(product.CornerMark);
        node->Find("BuyBtn")->Get<BuyButton>()->Sell(product.ID, {});
        if (!product.Rewards.empty()) SetRewards(product.Rewards);
    }

private:
    // Endless lives come last, and have a place of their own.
    void SetRewards(std::vector<int> things) {
        constexpr size_t LineLength = 3;
        const bool hasLives = PropID(things[things.size() - 2]) == PropID::InfiniteLife;
        const int lives = things.back();
        if (hasLives) things.resize(things.size() - 2);
        const bool isOneLine = things.size() / 2 <= LineLength;
        const Ref<Node> one = node->Find("OneLine"), two = node->Find("TwoLine");
        one->SetOn(isOneLine);
        two->SetOn(!isOneLine);
        for (size_t i = 0; i < (isOneLine ? 1 : 2) * LineLength; i++) {
            const Ref<Node> slot =
                (isOneLine ? one : two)
                    ->Find("PropList" + std::to_string(i / LineLength) + "/" + std::to_string(i % LineLength));
            slot->SetOn(2 * i < things.size());
            if (!slot->IsOn()) continue;
            slot->Get<Image>()->SetPicture(PropView::SmallPicture(PropID(things[2 * i])));
            slot->Find("Num")->Get<Text>()->SetText("x" + std::to_string(things[2 * i + 1]));
        }
        const Ref<Node> duration = node->Find("Duration");
        duration->SetOn(hasLives);
        duration->Get<Text>()->SetText(std::to_string(lives / 3600) + "h");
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
            ->SetKey("^piggybank_off", {std::to_string(bank.Conf().Discount)});
        node->Find("BuyBtn")->Get<BuyButton>()->Sell(bank.Conf().ShopId, {});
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
        for (const auto& extra : Extras) Assets::Make(extra.row, _content);
        for (const IAPProductID first : Series) {
            for (int i = 0; i < SeriesLength; i++) {
                const ShopBase* product = ConfigMgr::Get<ShopConf>().Find(IAPProductID(int(first) + i));
                if (product) Assets::Make(RowOf(*product), _content)->Get<ShopItemView>()->SetItem(*product);
            }
        }
        EnumEvent::Register(EventDefine::AdsWatchNumChange, {this, &ShopView::ShowExtras});
        EnumEventIntParam::Register(EventDefine::AdsCacheVideoOK, {this, [this](int) { ShowExtras(); }});
        ShowExtras();
    }

    void OnEnable() override {
        if (fields.isPop || !_content->FirstChild()) return;
        ShowExtras();
        _gold->UpdateNum();
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        ShowExtras();
        _gold->UpdateNum();
        UIMgr::Instance->ShopGoldGo = _gold->node;
    }

    void OnShowCompleted() override { Run(MoveIn()); }
    void HideStyle(std::function<void()> callBack) override { callBack(); }

private:
    void ShowExtras() {
        const auto rows = _content->Children();
        for (size_t i = 0; i < std::size(Extras); i++) rows[i]->SetOn(Extras[i].isShown());
    }

    // One row after the other slides in from the right. Until all are on their way nothing can be pressed.
    Routine MoveIn() {
        constexpr double Step = 0.02, Shortest = 0.5, Longer = 0.08, Longest = 1;
        constexpr float Away = 920, Apart = 50;
        int row = 0;
        for (const Ref<Node>& item : _content->Children()) {
            if (!item->IsOn()) continue;
            item->SetAt({Away + Apart * float(row), 0});
            MoveAt(item, {0, 0}, std::min(Shortest + Longer * row, Longest)).Delay(Step * row).Ease(Ease::OutBack);
            row++;
        }
        _gold->node->SetScale({1, 0});
        ScaleY(_gold->node, 1, 0.3).Ease(Ease::OutBack);
        co_await Seconds(Step * row);
        BaseView::OnShowCompleted();
    }

    Part<Node> _content{this, "Scroll View/Viewport/Content"};
    Part<TopBar> _gold{this, "Title/TopGold"};
};
const Registered<ShopView> ShopViewClass("ShopView");

}  // namespace
