// Popup that sells a booster for gold, in three bundle sizes. UserModule::GetSelectBooster says which booster.
#include <array>

#include "assets/sound_base.h"
#include "engine/base/log.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/analytics/ta_manager.h"
#include "foundation/saves/runtime_data.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "inventory/prop_conf.h"
#include "inventory/prop_module.h"
#include "level/run/game_data_mgr.h"
#include "level_ui/freezable_buttons.h"
#include "rewards/pay_gold.h"
#include "rewards/prop_view.h"
#include "ui/popups/ui_mgr.h"

namespace {

// What the popup shows and reports for one booster. The sizes that follow the first must have the
// next values of TACoinConsume, because Buy adds the size's index to consumeScene.
struct Offer {
    PropID item;
    const char *bundles, *title, *content;  // `bundles`: GlobalConf key of three (count, price) pairs
    TACoinConsume consumeScene;             // of the first size
    bool isInGame;
};
constexpr Offer Offers[] = {
    {PropID::ThreeBallBooster, GlobalConfig::TreeBallPropCost, "^props_toggle", "^three_fruit_shooter",
     TACoinConsume::TreeBallBooster1, false},
    {PropID::FiveMovesBooster, GlobalConfig::FiveMovePropCost, "^props_fruit", "^five_fruit_content",
     TACoinConsume::FiveMoveBooster1, false},
    {PropID::EnergyBooster, GlobalConfig::RandomPowerPropCost, "^props_energy", "^random_energy",
     TACoinConsume::RandomPowerBooster1, false},
    {PropID::RocketGun, GlobalConfig::BuyRocketGunCost, "^props_rocket", "^props_rocket_illustrate",
     TACoinConsume::BuyRocketGun1, true},
    {PropID::RainbowBall, GlobalConfig::BuyRainbowBallCost, "^props_rainbow", "^props_rainbow_illustrate",
     TACoinConsume::BuyRainbowBall1, true},
    {PropID::Whirlwind, GlobalConfig::BuyWhirlwindCost, "^props_pineapple", "^props_pineapple_illustrate",
     TACoinConsume::BuyWhirlwind1, true},
};
// Names of the rows in the popup; the position of each is the bundle's index in the price array.
constexpr std::array Sizes = {"BuyOne", "BuyMore", "BuyLot"};

Offer SelectedOffer() {
    const PropID item = User().GetSelectBooster();
    for (const Offer& offer : Offers) {
        if (offer.item == item) return offer;
    }
    // A booster without an offer still gets a usable one: the prices of the first entry, no texts
    // and an unknown scene.
    return {item, Offers[0].bundles, "", "", TACoinConsume::Unknow, false};
}

int GetConfValue(const Offer& offer, size_t index) {
    constexpr int Missing = 9999;
    const std::span<const int> bundles = GlobalConf::GetArray(offer.bundles);
    // Pairs lie flat in the array: BuyMore, size 1, has its count at index 2 and its price at 3.
    // An index past the end gives 9999, for a count as well as a price.
    return index < bundles.size() ? bundles[index] : Missing;
}

class BuyBoosterView final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        for (size_t size = 0; size < Sizes.size(); size++) {
            // The buttons are bound once and keep only the size; Buy looks up the booster at the
            // tap, so the same popup can serve another one later.
            InitButton(std::string(Sizes[size]) + "/Buy", [this, size] { Buy(size); });
        }
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        // Read afresh each time the popup is enabled, as the selection may have changed since.
        const Offer offer = SelectedOffer();
        _isBuySuc = false;
        // Set before any tap, since Buy may lead to the gold shop.
        Runtime().ShopOpenScene = offer.isInGame ? TAPayScene::BuyProp : TAPayScene::BuyBooster;
        const bool hasIcon = ConfigMgr::Get<PropConf>().Find(offer.item);
        // Without a PropConf entry the icons stay as they are, while numbers and prices are still
        // filled in.
        if (!hasIcon) LogError("No find PropIcon: {}", int(offer.item));
        for (size_t size = 0; size < Sizes.size(); size++) {
            const Ref<Node> row = node->Find(Sizes[size]);
            if (hasIcon) row->Find("Icon")->Get<Image>()->SetPicture(PropView::SmallPicture(offer.item));
            row->Find("Num")->Get<Text>()->SetText("x" + std::to_string(GetConfValue(offer, 2 * size)));
            row->Find("Buy/CostText")->Get<Text>()->SetText(std::to_string(GetConfValue(offer, 2 * size + 1)));
        }
        _title->SetKey(offer.title);
        _content->SetKey(offer.content);
        ShowGoldBar();
    }

    void OnShowCompleted() override {
        BaseView::OnShowCompleted();
        // Prepares the way out while the popup stands open: one that slid in from the right leaves
        // to the right, an in-game one bounces both ways.
        Style = SelectedOffer().isInGame ? PopupStyle::Bounce : PopupStyle::MoveOutRight;
    }
    void ShowPopupStyle(bool isHide) override {
        // The gold bar comes in only with the styles that bring the popup in, and in
        // HidePopupStyle leaves with those that take it away; other styles don't touch it.
        if (Style == PopupStyle::MoveInRight || Style == PopupStyle::Bounce) TopBars::MoveIn(PopMask, BarKind::Gold);
        BaseView::ShowPopupStyle(isHide);
    }
    void HidePopupStyle(std::function<void()> callBack) override {
        if (Style == PopupStyle::MoveOutRight || Style == PopupStyle::Bounce) TopBars::MoveOut(PopMask, BarKind::Gold);
        BaseView::HidePopupStyle(std::move(callBack));
    }
    void FreezeOperation() override {
        // A wait left from an earlier recovery would otherwise switch the buttons on in the middle
        // of the freeze.
        _strayTaps.Kill();
        EnableButtons(false);
    }
    void RecoverOperation() override {  // the second tap on a booster that the player lacks must not buy it
        // A guide gets its buttons at once, without the pause.
        if (GuideMainData::IsHaveGuide) return EnableButtons(true);
        _strayTaps = Wait(this, StrayTapSeconds).Then(this, [this] { EnableButtons(true); });
    }

private:
    void EnableButtons(bool enable) {
        // These paths repeat Sizes with "/Buy" added, so a renamed row must be changed in both
        // places.
        EnableButtonsUnlessGuided(*node, {"BuyOne/Buy", "BuyMore/Buy", "BuyLot/Buy"}, enable);
    }

    void Buy(size_t size) {
        // After a purchase the popup may still be closing; further taps must not pay again until
        // it is enabled anew.
        if (_isBuySuc) return;
        const Offer offer = SelectedOffer();
        const int count = GetConfValue(offer, 2 * size), cost = GetConfValue(offer, 2 * size + 1);
        // Gold goes first: if the payment doesn't succeed, no item is added and the popup stays
        // open for another try.
        if (!PayGoldOrOpenShop(*this, cost)) return;
        Inventory().Add(offer.item, count, true);
        _isBuySuc = true;
        SoundBase::Play("get_props");
        // The scene also tells the size: the third bundle of FiveMovesBooster is reported as
        // FiveMoveBooster1 + 2. Unknow has no sizes and stays as it is.
        TAManager::CoinsChanged(
            {offer.consumeScene + (offer.consumeScene == TACoinConsume::Unknow ? 0 : int(size)), cost});
        // Only boosters bought during a level count towards the coins used in that level's report.
        if (offer.isInGame) GameDataMgr::Instance().Report.AddGameUsedCoins(cost);
        InvokeCloseEvent();
    }

    Part<Text> _title{this, "Image/Title"}, _content{this, "ContentBg/Content"};
    bool _isBuySuc = false;
    Tween _strayTaps;  // while it runs, the prices ignore taps
};

// The class is local to this unnamed namespace, so it is reached through the name registered here.
const Registered<BuyBoosterView> BuyBoosterViewClass("BuyBoosterView");

}  // namespace
