// In-app purchases and offers: what each product grants.
#include "core/time_util.h"
#include "engine/io/files.h"
#include "foundation/saves/app_purchase.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "home/wardrobe/role_clothes_config.h"
#include "inventory/prop_module.h"
#include "shop/cake_pack_module.h"
#include "shop/gold_pass_module.h"
#include "shop/iap_observer.h"
#include "shop/install.h"
#include "shop/piggy_bank_conf.h"
#include "shop/piggy_bank_data.h"
#include "shop/seasonal_gift.h"
#include "shop/shop_conf.h"
#include "shop/store.h"
#include "support/player_test.h"
#include "support/recorded_reports.h"

namespace {

class Purchases : public PlayerTest {
protected:
    static void Buy(int product, int quantity = 1) { IAPObserver::GrantTransaction({IAPProductID(product), quantity}); }
    static int Has(PropID item) { return Inventory().GetPropNum(item); }
    static const ShopBase& Row(int product) { return *ConfigMgr::Get<ShopConf>().Find(IAPProductID(product)); }

    PiggyBankData& bank = PiggyBank();
    UserModule& user = User();
    RecordedReports reports;
};

TEST_F(Purchases, GrantCoinsAndItemsThatSurviveARestart) {
    Buy(202, 2);  // only coins count twice
    EXPECT_EQ(Has(PropID::Gold), 2 * Row(202).Coins);
    EXPECT_EQ(Has(PropID::ThreeBallBooster), 5);
    EXPECT_EQ(reports["qz_pay"]["is_first_pay"], Value(true));
    EXPECT_EQ(reports["qz_pay"]["pay_money"], Value(9.98));
    EXPECT_EQ(reports["qz_pay"]["user_coins"].Int(), 0);
    Buy(301);
    EXPECT_EQ(reports["qz_pay"]["is_first_pay"], Value(false));
    EXPECT_EQ(Spending().MaxPurchase, 4.99f);
    Restart();
    EXPECT_EQ(Has(PropID::Gold), 2 * Row(202).Coins + Row(301).Coins);
    EXPECT_TRUE(User().HasRecharge);
}

TEST_F(Purchases, OfAPiggyBankFillItOrPayAtOnce) {
    const struct {
        const char* when;
        bool isOpen;
        int level, coins, product;
        int levelThen, coinsThen;
        bool paysAtOnce;
    } cases[] = {
        {"none is open", false, 1, 0, 401, 1, 0, true},
        {"it holds enough", true, 1, 900, 401, 1, 900, false},
        {"it doesn't yet", true, 2, 10, 402, 2, Row(402).Coins, false},
        {"a better one", true, 2, 10, 404, 4, Row(404).Coins, false},
        {"one that was opened before", true, 2, 10, 401, 2, 10, true},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.when);
        bank.IsPiggy = c.isOpen;
        bank.IsBuyPiggySuceess = false;
        bank.PiggyLevel = c.level;
        bank.CurBankCoin = c.coins;
        const int before = Has(PropID::Gold);
        Buy(c.product);
        EXPECT_EQ(Has(PropID::Gold) - before, c.paysAtOnce ? Row(c.product).Coins : 0);
        EXPECT_EQ(bank.PiggyLevel, c.levelThen);
        EXPECT_EQ(bank.CurBankCoin, c.coinsThen);
        EXPECT_EQ(bank.IsBuyPiggySuceess, !c.paysAtOnce);
    }
    bank.PiggyLevel = 4;
    bank.CurBankCoin = 400'000;  // more than an ordinary gift may be
    const int before = Has(PropID::Gold);
    bank.PayOut();
    EXPECT_EQ(Has(PropID::Gold) - before, 400'000);
    EXPECT_EQ(bank.PiggyLevel, 4);
    EXPECT_EQ(bank.CurBankCoin, 0);
}

TEST_F(Purchases, OfABankThatIsAlreadyPaidForAreNotLost) {
    bank.IsPiggy = true;
    bank.CurBankCoin = 900;
    Buy(401);
    Buy(401);
    bank.PayOut();
    EXPECT_EQ(Has(PropID::Gold), 900 + Row(401).Coins);
}

TEST_F(Purchases, ThatTheStoreStillReportsAfterTheirGrantAreNotGrantedAgain) {
    const std::string file = ProgramFolders().documents + "/store.json";
    const std::string product = Row(301).ProductID;
    const std::string unconsumed =
        R"({"Open": [{"OrderID": "7", "ProductID": ")" + product + R"("}], "Bought": [")" + product + R"("]})";
    for (int session = 0; session < 2; session++) {
        ASSERT_TRUE(WriteFile(file, unconsumed));
        Restart();
        Store::Free();
        OpenStore();
        EXPECT_EQ(Has(PropID::Gold), Row(301).Coins) << session;
        EXPECT_EQ(ParseJson(*ReadFile(file))["Open"].Size(), 0u);
        EXPECT_EQ(Spending().MaxPurchase, Row(301).Price());
        Spending().MaxPurchase = 0;  // the history restores it
        Spending().Save();
    }
}

TEST_F(Purchases, OfASeasonsPacksEndItsOffer) {
    clock->utcMilliseconds = 1707436800'000;  // 9 February 2024
    auto& gift = GiftOf(GiftSeason::Valentine);
    user.Level = 30;
    ASSERT_TRUE(gift.IsWanted());
    Spending().MaxPurchase = 4.99f;
    gift.Open();
    EXPECT_EQ(int(gift.Product(2)), 904);
    const int outfit = RoleClothesConfig::ValentineClothes;
    EXPECT_TRUE(user.IsHaveActivityClothes(outfit));
    Buy(902);  // of another reward level: grants only its contents
    EXPECT_FALSE(gift.IsBuyGift2);
    Buy(903);
    EXPECT_TRUE(gift.IsRunning);
    EXPECT_FALSE(gift.IsWanted());
    Buy(904);
    EXPECT_FALSE(gift.IsRunning);
    EXPECT_TRUE(user.IsHaveClothes(outfit));
    EXPECT_FALSE(user.IsHaveActivityClothes(outfit));
    Restart();
    EXPECT_TRUE(GiftOf(GiftSeason::Valentine).IsBuyGift2);
    EXPECT_EQ(GiftOf(GiftSeason::Valentine).RewardLevel, 2);
}

TEST_F(Purchases, GoldPassPaysOncePerDayClaimed) {
    auto& pass = GoldPass();
    Buy(601);
    const int days = pass.GetGoldPassNum(), gold = Has(PropID::Gold);
    ASSERT_GT(days, 1);
    const int coins = pass.ClaimToday();
    EXPECT_GT(coins, 0);
    EXPECT_EQ(Has(PropID::Gold), gold + coins);
    EXPECT_EQ(pass.ClaimToday(), 0);
    clock->Advance(5 * 86400);
    EXPECT_EQ(pass.ClaimToday(), coins);
    EXPECT_EQ(pass.GetGoldPassNum(), days - 2);
}

// --- Offers

TEST_F(Purchases, PiggyBanksFillToCapacity) {
    const PiggyBankBase& tier = *ConfigMgr::Get<PiggyBankConf>().Find(1);
    const int threshold = tier.PurchaseCoin, capacity = tier.MaxRewards;
    EXPECT_EQ(bank.SaveCoinInBank(threshold - 1), threshold - 1);
    EXPECT_FALSE(bank.CanBuyPiggyBank() || bank.IsFirstPurchase);
    bank.SaveCoinInBank(1);
    EXPECT_TRUE(bank.CanBuyPiggyBank() && bank.IsFirstPurchase);
    bank.FirstPurchaseCallBack();
    EXPECT_EQ(bank.SaveCoinInBank(capacity), capacity - threshold);
    EXPECT_TRUE(bank.IsMax && bank.IsFirstMax && !bank.IsFirstPurchase);
    EXPECT_EQ(bank.SaveCoinInBank(5), 0);
    bank.FirstMaxCallBack();
    EXPECT_EQ(bank.PopPiggyTime, TimeUtil::Tomorrow());
    bank.ClearCoinInBank();
    bank.SetPiggyLevelAndCoins(1, capacity + 100);  // saved before an update lowered the capacity
    EXPECT_EQ(bank.SaveCoinInBank(5), 0);
    EXPECT_TRUE(bank.IsMax && bank.CurBankCoin == capacity + 100);
    bank.Decode(R"({"PiggyLevel": 9})");
    EXPECT_EQ(bank.PiggyLevel, 4);
}

TEST_F(Purchases, CakePacksCostMoreThanWhatWasPaidBefore) {
    auto& pack = CakePack();
    auto& paid = Spending().MaxPurchase;
    const std::pair<float, int> prices[] = {{0, 501}, {Row(501).Price(), 502}, {Row(504).Price(), 505}, {0, 505}};
    for (const auto& [before, product] : prices) {
        paid = before;
        pack.OpenCakePack();
        EXPECT_EQ(int(pack.Product()), product) << before;
        pack.CloseCakePack();
    }
    pack.CakeLevel = 1;
    pack.OpenCakePack();
    clock->Advance(100);
    paid = 100;
    pack.ContinueCakePack();
    const int64_t end = pack.CakeFinishTime;
    EXPECT_EQ(end, TimeUtil::Now() + 172800);
    EXPECT_EQ(pack.CakeLevel, 1) << "a restart keeps the tier";
    clock->utcMilliseconds = end * 1000;
    pack.CloseWhenOver();
    EXPECT_TRUE(pack.IsOpenCakePack);
    clock->Advance(1);
    pack.CloseWhenOver();
    EXPECT_FALSE(pack.IsOpenCakePack);

    EXPECT_TRUE(CakePackHelper::IsCakePageOpenByLevel(75));
    EXPECT_TRUE(CakePackHelper::IsCakePageOpenByLevel(150));
    EXPECT_FALSE(CakePackHelper::IsCakePageOpenByLevel(38));
    user.CompatibleData.OldCakeOpen = true;
    EXPECT_FALSE(CakePackHelper::IsCakePageOpenByLevel(38)) << "it has run before";
    pack.CakeFinishTime = 0;
    EXPECT_TRUE(CakePackHelper::IsCakePageOpenByLevel(38));
}

}  // namespace
