// Panels of what is sold for money.
#include "core/event_bus.h"
#include "core/time_util.h"
#include "devtools/gm/gm_panel.h"
#include "engine/base/log.h"
#include "engine/platform/application.h"
#include "engine/scene/registered.h"
#include "foundation/data_manager.h"
#include "home/home_icon.h"
#include "rewards/prop_module.h"
#include "shop/cake_pack_module.h"
#include "shop/gold_pass_module.h"
#include "shop/iap_observer.h"
#include "shop/no_shown_controller.h"
#include "shop/piggy_bank_conf.h"
#include "shop/piggy_bank_data.h"
#include "shop/seasonal_gift.h"
#include "shop/shop_conf.h"
#include "ui/ui_mgr.h"

namespace {

constexpr int Soon = 15;  // seconds

// Closes the panel, and shows there what is in it.
void Receive(IAPProductID product) {
    IAPObserver::GrantProduct(product);
    UIMgr::Instance->GetTopView()->OnDidDismiss.Add({&NoShownController::Instance(), &NoShownController::RunTasks});
    CloseGmPanel();
}

// --- Cake pack

CakePackModule& Cake() {
    return DataManager::Get<CakePackModule>();
}

void EndCakeIn(int seconds) {
    Cake().CakeFinishTime = TimeUtil::Now() + seconds;
    Cake().Save();
    Cake().CloseWhenOver();
}

GmButton CakeLevel(const char* caption, int level) {
    return {caption, [level] {
                Cake().CakeLevel = level;
                Cake().Save();
            }};
}

std::vector<GmButton> CakeButtons() {
    return {{"开启活动",
             [] {
                 Cake().OpenCakePack();
                 JudgeIcons();
             }},
            {"关闭活动", [] { EndCakeIn(-1); }},
            {"15s后关闭活动", [] { EndCakeIn(Soon); }},
            CakeLevel("跳挡至0.99", 1),
            CakeLevel("跳挡至4.99", 2),
            CakeLevel("跳挡至9.99", 3),
            CakeLevel("跳挡至14.99", 4),
            CakeLevel("跳挡至19.99", 5),
            {"购买甜品礼包", [] {
                 if (Cake().IsOpenCakePack) Receive(Cake().Product());
             }}};
}
const Registered<GmTablePanel<CakeButtons>> CakePanel("GmFuncCakeView");

// --- Seasons

void EndSeasonIn(SeasonalGift& gift, int seconds) {
    gift.EndDate = TimeUtil::Now() + seconds;
    gift.Save();
    gift.FinishWhenOver();
}

template <class Gift>
std::vector<GmButton> SeasonButtons(const char* pack) {
    static constexpr auto gift = []() -> SeasonalGift& { return DataManager::Get<Gift>(); };
    return {{"开启活动",
             [] {
                 gift().Open();
                 gift().SetNextPopTime();
             }},
            {"结束活动", [] { EndSeasonIn(gift(), -1); }},
            {"缩短每日弹出CD",
             [] {
                 gift().NextPopTime = TimeUtil::Now();
                 gift().Save();
             }},
            {"15s后结束活动", [] { EndSeasonIn(gift(), Soon); }},
            {"清空数据",
             [] {
                 EndSeasonIn(gift(), -1);
                 static_cast<SeasonalGiftFields&>(gift()) = {};
                 gift().Save();
             }},
            {fmt::format("购买{}礼包1", pack), [] { Receive(gift().Product(1)); }},
            {fmt::format("购买{}礼包2", pack), [] { Receive(gift().Product(2)); }}};
}

std::vector<GmButton> ValentineButtons() {
    std::vector<GmButton> buttons = SeasonButtons<ValentineGiftModule>("情人节");
    for (const int level : {1, 2, 3}) {
        buttons.push_back({fmt::format("设置奖励档位{}", level), [level] {
                               auto& gift = DataManager::Get<ValentineGiftModule>();
                               gift.RewardLevel = level;
                               gift.Save();
                           }});
    }
    return buttons;
}
std::vector<GmButton> ChristmasButtons() {
    return SeasonButtons<ChristmasGiftModule>("圣诞");
}
std::vector<GmButton> NewYearButtons() {
    return SeasonButtons<NewYearGiftModule>("新年");
}
const Registered<GmTablePanel<ChristmasButtons>> ChristmasPanel("GmFuncChristmasView");
const Registered<GmTablePanel<NewYearButtons>> NewYearPanel("GmFuncNewYearView");
const Registered<GmTablePanel<ValentineButtons>> ValentinePanel("GmFuncValentineView");

// --- Gold pass

void AddPassDays(int days) {
    DataManager::Get<PropModule>().Add(PropID::GoldPass, days);
    EnumEvent::Dispatch(EventDefine::SplashGoldPassIcon);
}
void SubPassDays(int days) {
    DataManager::Get<PropModule>().Sub(PropID::GoldPass, days);
    EnumEvent::Dispatch(EventDefine::SplashGoldPassIcon);
}
void LetPassPayAgain() {
    auto& pass = DataManager::Get<GoldPassModule>();
    pass.GetTime = 0;
    pass.Save();
    EnumEvent::Dispatch(EventDefine::SplashGoldPassIcon);
}

std::vector<GmButton> GoldPassButtons() {
    return {{"月卡时间增加1天", [] { AddPassDays(1); }},
            {"月卡时间增加30天", [] { AddPassDays(30); }},
            {"月卡时间减少1天", [] { SubPassDays(1); }},
            {"月卡时间减少10天", [] { SubPassDays(10); }},
            {"清空月卡",
             [] {
                 SubPassDays(DataManager::Get<GoldPassModule>().GetGoldPassNum());
                 LetPassPayAgain();
             }},
            {"缩短月卡领取CD", LetPassPayAgain},
            {"购买月卡", [] { Receive(IAPProductID::GoldPass); }}};
}
const Registered<GmTablePanel<GoldPassButtons>> GoldPassPanel("GmFuncGoldPassView");

// --- Piggy bank. What changes the bank itself is seen after the next start.

PiggyBankData& Bank() {
    return DataManager::Get<PiggyBankData>();
}

void FillBank(int coins) {
    Bank().ClearCoinInBank();
    Bank().SaveCoinInBank(coins);
    Bank().Save();
    QuitApplication();
}

GmButton BankLevel(const char* caption, int level) {
    return {caption, [level] {
                Bank().IsPiggy = true;
                Bank().PiggyLevel = level;
                FillBank(0);
            }};
}

std::vector<GmButton> PiggyButtons() {
    return {{"购买小猪存钱罐", [] { Receive(Bank().Conf().ShopId); }},
            {"存钱罐金币+10", [] { Bank().SaveCoinInBank(10); }},
            {"存钱罐金币+100", [] { Bank().SaveCoinInBank(100); }},
            {"存钱罐金币+1000", [] { Bank().SaveCoinInBank(1000); }},
            {"清空小猪存钱罐", [] { FillBank(0); }},
            {"重置小猪存钱罐",
             [] {
                 static_cast<PiggyBankFields&>(Bank()) = {};
                 FillBank(0);
             }},
            BankLevel("设置小猪为粉猪", 1),
            BankLevel("设置小猪为银猪", 2),
            BankLevel("设置小猪为金猪", 3),
            BankLevel("设置小猪为钻石猪", 4),
            {"增加存钱罐至刚好能购买", [] { FillBank(Bank().Conf().PurchaseCoin); }},
            {"增加存钱罐至满金币", [] { FillBank(Bank().Conf().MaxRewards); }}};
}
const Registered<GmTablePanel<PiggyButtons>> PiggyPanel("GmFuncPiggyView");

}  // namespace
