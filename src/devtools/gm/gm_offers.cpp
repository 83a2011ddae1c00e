// GM (developer) panels of the in-app purchases. Their grants bypass the store and send no analytics events.
#include "core/event_bus.h"
#include "devtools/gm/gm_panel.h"
#include "engine/platform/application.h"
#include "engine/scene/registered.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "home/pages/home_icon.h"
#include "home/wardrobe/rewards_and_clothes_view.h"
#include "home/wardrobe/role_cloths_view.h"
#include "inventory/prop_module.h"
#include "rewards/got_rewards_effect.h"
#include "rewards/rewards_all_show_view.h"
#include "shop/cake_pack_module.h"
#include "shop/gold_pass_module.h"
#include "shop/no_shown_controller.h"
#include "shop/piggy_bank_conf.h"
#include "shop/piggy_bank_data.h"
#include "shop/seasonal_gift.h"
#include "shop/shop_conf.h"
#include "ui/popups/ui_mgr.h"

namespace {

constexpr int Soon = 15;  // seconds

const ShopBase* ShopRow(IAPProductID product) {
    return ConfigMgr::Get<ShopConf>().GetPropBase(product);
}

void Grant(const ShopBase& row) {
    if (row.Coins > 0) Inventory().Add(PropID::Gold, row.Coins, false, false);
    Inventory().AddRewards(row.Rewards);
}

// --- Cake pack

void OpenCakePack() {
    CakePack().OpenCakePack();
    JudgeIcons();
}

// Plays the reward animation only; nothing is granted.
void BuyCake() {
    const ShopBase* row = ShopRow(CakePack().Product());
    if (!CakePack().IsOpenCakePack || !row) return;
    CloseGmPanel();
    const auto finish = [] {
        CakePack().CloseCakePack();
        EnumEvent::Dispatch(EventDefine::CakePackFinish);
        NoShownController::Instance().IsHaveCake = false;
    };
    GotRewardsEffect::Instance->MainShowRewards(row->Coins, row->Rewards, Action{&CakePack(), finish});
}

std::vector<GmButton> CakeButtons() {
    const auto setLevel = [](int level) { return [level] { CakePack().GmSetCakePackLevel(level); }; };
    return {{"开启活动", OpenCakePack},
            {"关闭活动", [] { CakePack().GmSetFinishTimeIn(-1); }},
            {"15s后关闭活动", [] { CakePack().GmSetFinishTimeIn(Soon); }},
            {"跳挡至0.99", setLevel(1)},
            {"跳挡至4.99", setLevel(2)},
            {"跳挡至9.99", setLevel(3)},
            {"跳挡至14.99", setLevel(4)},
            {"跳挡至19.99", setLevel(5)},
            {"购买甜品礼包", BuyCake}};
}
const Registered<GmTablePanel<CakeButtons>> CakePanel("GmFuncCakeView");

// --- Seasons

void OpenGift(SeasonalGift& gift) {
    gift.Open();
    gift.SetNextPopTime();
}

void BuyGift1(SeasonalGift& gift) {
    const ShopBase* row = ShopRow(gift.Product(1));
    if (!row) return;
    Grant(*row);
    GotRewardsEffect::Instance->MainShowRewards(row->Coins, row->Rewards);
    gift.Buy(1);
    CloseGmPanel();
}

void BuyGift2(SeasonalGift& gift) {
    const ShopBase* row = ShopRow(gift.Product(2));
    if (!row) return;
    gift.Buy(2);
    Grant(*row);
    EnumEvent::Dispatch(EventDefine::GetNewClothes);
    RewardList shown = row->Rewards;
    if (row->Coins > 0) shown.insert(shown.begin(), {PropID::Gold, row->Coins});
    ShowRewardsAndClothes(shown, PopType::CloseAll);

    UserModule& user = User();
    const int outfit = gift.Outfit();
    user.SetNewClothesIndex(outfit);
    if (!user.IsHaveActivityClothes(outfit)) return;
    user.SubActivitiesClothes(outfit);
    if (RoleClothsView::Instance) RoleClothsView::Instance->ReSortingClothesList(outfit);
}

template <GiftSeason Season>
std::vector<GmButton> SeasonButtons(const char* pack) {
    static constexpr auto gift = []() -> SeasonalGift& { return GiftOf(Season); };
    return {{"开启活动", [] { OpenGift(gift()); }},
            {"结束活动", [] { gift().Finish(); }},
            {"缩短每日弹出CD", [] { gift().SubNextPopTimeCD(); }},
            {"15s后结束活动", [] { gift().GmCloseIn(Soon); }},
            {"清空数据", [] { gift().ClearAllData(); }},
            {fmt::format("购买{}礼包1", pack), [] { BuyGift1(gift()); }},
            {fmt::format("购买{}礼包2", pack), [] { BuyGift2(gift()); }}};
}

std::vector<GmButton> ValentineButtons() {
    std::vector<GmButton> buttons = SeasonButtons<GiftSeason::Valentine>("情人节");
    for (const int level : {1, 2, 3}) {
        buttons.push_back(
            {fmt::format("设置奖励档位{}", level), [level] { GiftOf(GiftSeason::Valentine).GmSetRewardLevel(level); }});
    }
    return buttons;
}
std::vector<GmButton> ChristmasButtons() {
    return SeasonButtons<GiftSeason::Christmas>("圣诞");
}
std::vector<GmButton> NewYearButtons() {
    return SeasonButtons<GiftSeason::NewYear>("新年");
}
const Registered<GmTablePanel<ChristmasButtons>> ChristmasPanel("GmFuncChristmasView");
const Registered<GmTablePanel<NewYearButtons>> NewYearPanel("GmFuncNewYearView");
const Registered<GmTablePanel<ValentineButtons>> ValentinePanel("GmFuncValentineView");

// --- Gold pass

void AddGoldPassDays(int days) {
    Inventory().Add(PropID::GoldPass, days);
    EnumEvent::Dispatch(EventDefine::SplashGoldPassIcon);
}

void SubGoldPassDays(int days) {
    if (!GoldPass().IsHaveGoldPassNum()) return;
    Inventory().Sub(PropID::GoldPass, days);
    EnumEvent::Dispatch(EventDefine::SplashGoldPassIcon);
}

void SubGoldPassCD() {
    GoldPass().SubGoldPassCD();
    EnumEvent::Dispatch(EventDefine::SplashGoldPassIcon);
}

void ClearGoldPass() {
    if (!GoldPass().IsHaveGoldPassNum()) return;
    SubGoldPassDays(GoldPass().GetGoldPassNum());
    SubGoldPassCD();
}

void BuyGoldPass() {
    const ShopBase* row = ShopRow(IAPProductID::GoldPass);
    if (!row) return;
    Inventory().AddRewards(row->Rewards);
    const auto popup = UIMgr::Instance->Open<RewardsAllShowView>("CollectRewards", PopType::CloseAll);
    if (popup) popup->ShowRewards(row->Rewards);
    GoldPass().BuyGoldPass();
    JudgeIcon("GoldPassButton");
    EnumEvent::Dispatch(EventDefine::SplashGoldPassIcon);
}

std::vector<GmButton> GoldPassButtons() {
    return {{"月卡时间增加1天", [] { AddGoldPassDays(1); }},
            {"月卡时间增加30天", [] { AddGoldPassDays(30); }},
            {"月卡时间减少1天", [] { SubGoldPassDays(1); }},
            {"月卡时间减少10天", [] { SubGoldPassDays(10); }},
            {"清空月卡", ClearGoldPass},
            {"缩短月卡领取CD", SubGoldPassCD},
            {"购买月卡", BuyGoldPass}};
}
const Registered<GmTablePanel<GoldPassButtons>> GoldPassPanel("GmFuncGoldPassView");

// --- Piggy bank

// Quits, so that the next start loads the changed record.
GmButton ChangesAndQuits(const char* caption, std::function<void()> change) {
    return {caption, [change] {
                change();
                QuitApplication();
            }};
}

std::vector<GmButton> PiggyButtons() {
    const auto setPigLevel = [](int level) { return [level] { PiggyBank().SetPigLevel(level); }; };
    return {{"购买小猪存钱罐", [] {}},
            {"存钱罐金币+10", [] { PiggyBank().SaveCoinInBank(10); }},
            {"存钱罐金币+100", [] { PiggyBank().SaveCoinInBank(100); }},
            {"存钱罐金币+1000", [] { PiggyBank().SaveCoinInBank(1000); }},
            ChangesAndQuits("清空小猪存钱罐", [] { PiggyBank().ClearCoinInBank(); }),
            ChangesAndQuits("重置小猪存钱罐", [] { PiggyBank().ResetPiggyDataGM(); }),
            ChangesAndQuits("设置小猪为粉猪", setPigLevel(1)),
            ChangesAndQuits("设置小猪为银猪", setPigLevel(2)),
            ChangesAndQuits("设置小猪为金猪", setPigLevel(3)),
            ChangesAndQuits("设置小猪为钻石猪", setPigLevel(4)),
            ChangesAndQuits("增加存钱罐至刚好能购买",
                            [] { PiggyBank().GmSetCoins(PiggyTiers().GetPurchaseCoin(PiggyBank().PiggyLevel)); }),
            ChangesAndQuits("增加存钱罐至满金币",
                            [] { PiggyBank().GmSetCoins(PiggyTiers().GetMaxRewards(PiggyBank().PiggyLevel)); })};
}
const Registered<GmTablePanel<PiggyButtons>> PiggyPanel("GmFuncPiggyView");

}  // namespace
