#include "core/event_bus.h"
#include "engine/io/thread_pool.h"
#include "engine/scene/world.h"
#include "events/collect/collect_award_conf.h"
#include "events/magic_hat/joker_conf.h"
#include "events/race/race_conf.h"
#include "events/sign_in/sign_act_module.h"
#include "events/treasure/medal_conf.h"
#include "events/treasure/treasure_gift_conf.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/config_rows.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "foundation/tables/level_conf.h"
#include "foundation/tables/level_reward_conf.h"
#include "home/room/area_conf.h"
#include "home/room/area_module.h"
#include "home/room/build_conf_mgr.h"
#include "home/wardrobe/role_clothes_conf.h"
#include "inventory/prop_conf.h"
#include "shop/piggy_bank_conf.h"
#include "shop/shop_conf.h"
#include "support/baked_assets.h"
#include "support/player_test.h"

namespace {

using Tables = PlayerTest;

struct TeaRow {
    int Cups = 1;
    std::vector<int> Rewards;
};
class TeaConf : public ConfigTable<int, TeaRow> {
public:
    std::string GetName() const override { return "Tea"; }
    int Cups(int key) const { return Find(key) ? Find(key)->Cups : 0; }
};

TEST_F(Tables, StopAtTheFirstInvalidRowAndNameIt) {
    const struct {
        const char* text;
        size_t rows;
        int cupsOfFive;
        const char* logged;
    } Cases[] = {
        {R"({"5": {"Cups": 2, "Id": "unknown"}, "7": {}})", 2, 2, nullptr},
        {R"({"5": {"Cups": 2}, "5": {"Cups": 3}, "6": {}})", 1, 2,
         "[E]:load file err ->Config/Tea.json  row 5 comes twice"},
        {R"({"5": {"Cups": 2}, "05": {"Cups": 3}})", 1, 2, "row 05 comes twice"},
        {R"({"5": {"Cups": "2", "Rewards": [1, 2, 3]}})", 0, 0, "row 5 has a field of another type: Cups"},
        {R"({"5": {}, "6": {"Rewards": [1, "x"]}, "7": 7})", 1, 1, "row 6 has a field of another type: Rewards.1"},
        {R"({"5": {"Cups": 2)", 0, 0, "[E]:load file err ->Config/Tea.json  line 1"},
        {"[]", 0, 0, "[E]:load file err ->Config/Tea.json"},
        {"", 0, 0, "[E]:load file err ->Config/Tea.json"},
        {nullptr, 0, 0, "[E]:load ConfigBase file err ->Config/Tea.json"},
    };
    for (const auto& test : Cases) {
        SCOPED_TRACE(test.text ? test.text : "no file");
        ProgramFolders().assets = folder / "assets";
        std::filesystem::remove_all(folder / "assets");
        if (test.text) WriteFile(folder / "assets/Config/Tea.json", test.text);
        TeaConf table;
        EXPECT_EQ(table.LoadFile(), !test.logged);
        EXPECT_EQ(table.Rows().size(), test.rows);
        EXPECT_EQ(table.Cups(5), test.cupsOfFive);
        if (test.logged) {
            EXPECT_TRUE(Logged(test.logged));
        }
        EXPECT_LE(TakeErrors().size(), 1u);
    }
}

TEST_F(Tables, ParsingAgainReplacesTheRows) {
    TeaConf table;
    table.ParseText(R"({"5": {"Cups": 2}, "6": {}})");
    EXPECT_TRUE(table.ParseText(R"({"5": {"Cups": 3}})"));
    EXPECT_EQ(table.Rows().size(), 1u);
    EXPECT_EQ(table.Cups(5), 3);
}

TEST_F(Tables, AreReadOnce) {
    ProgramFolders().assets = folder / "assets";
    WriteFile(folder / "assets/Config/GlobalConf.json",
              R"({"1": {"Num": 3, "Str": "1,x, 3"}, "2": {"Str": ""}, "3": {"Num": 1}})");
    EXPECT_EQ(GlobalConf::GetInt("1"), 3);
    WriteFile(folder / "assets/Config/GlobalConf.json", "{}");
    EXPECT_TRUE(std::ranges::equal(GlobalConf::GetArray("1"), std::vector{1, 0, 3}));
    EXPECT_TRUE(std::ranges::equal(GlobalConf::GetArray("2"), std::vector{0}));
    EXPECT_TRUE(GlobalConf::GetArray("4").empty());
    EXPECT_EQ(GlobalConf::GetInt("4"), 0);
    EXPECT_EQ(GlobalConf::GetString("4"), "");
    EXPECT_TRUE(GlobalConf::GetArray("3").empty());
    EXPECT_TRUE(Logged("GlobalConf Key:3 Str No Int Array"));
}

// Any error logged while loading a shipped table fails the test.
TEST_F(Tables, OfTheGameAreComplete) {
    EXPECT_EQ(ConfigMgr::Get<PropConf>().GetPropType(PropID::HandfulGold), PropType::Gold);
    EXPECT_EQ(ConfigMgr::Get<PropConf>().GetPropType(PropID(999)), PropType::Normal);
    EXPECT_EQ(ConfigMgr::Get<AreaConf>().Find(1)->ResourceName, "Lounge");
    EXPECT_FALSE(ConfigMgr::Get<AreaConf>().IsLastArea(1));
    EXPECT_TRUE(ConfigMgr::Get<AreaConf>().IsLastArea(ConfigMgr::Get<AreaConf>().Count()));
    EXPECT_EQ(ConfigMgr::Get<ShopConf>().Find(IAPProductID::GoldPass)->Coins, 0);
    EXPECT_EQ(ConfigMgr::Get<SignAwardConf>().Rows().size(), 7u);
    EXPECT_EQ(ConfigMgr::Get<MedalConf>().Rows().size(), 5u);
    EXPECT_EQ(ConfigMgr::Get<PiggyBankConf>().Rows().size(), 4u);
    EXPECT_EQ(ConfigMgr::Get<JokerConf>().Rows().size(), 5u);
    EXPECT_NE(ConfigMgr::Get<TreasureGiftConf>().Find(23), nullptr);
    EXPECT_NE(ConfigMgr::Get<CollectAwardConf>().Find(1)->TotalCollect,
              ConfigMgr::Get<CollectDropConf>().Find(1)->TotalCollect);
    EXPECT_EQ(ConfigMgr::Get<RoleClothesConf>().Get(14).Id, 14);
    EXPECT_EQ(ConfigMgr::Get<RoleClothesConf>().Get(99).Role, "RoleBase");
    EXPECT_EQ(ConfigMgr::Get<RaceConf>().GetArray("17").size(), 3u);
    for (const int area : {1, 2}) {
        AreaProgress().Id = area;
        EXPECT_EQ(int(BuildConfMgr::Instance().CurBuildConf()->BuildPos.size()), AreaProgress().ReturnAllTaskNum());
    }
    EXPECT_TRUE(GlobalConf::IsLock(PropID::RainbowBall, 13));
    EXPECT_FALSE(GlobalConf::IsLock(PropID::RainbowBall, 14));
}

TEST_F(Tables, PricesDependOnTheVersionAPlayerComesFrom) {
    auto& user = User();
    const auto old = GlobalConf::GetArray(GlobalConfig::BuyPowerPrice);
    const auto now = GlobalConf::GetArray(GlobalConfig::NewBuyPowerPrice);
    EXPECT_EQ(ConfigMgr::GetBuyPowerCost(0), now[0]);
    EXPECT_EQ(ConfigMgr::GetBuyPowerCost(-1), now.back());
    EXPECT_EQ(ConfigMgr::GetBuyPowerCost(99), now.back());
    EXPECT_EQ(ConfigMgr::GetAdditionalValue(HardType::Normal), GlobalConf::GetInt(GlobalConfig::BaseLevelReward));
    EXPECT_EQ(ConfigMgr::GetAdditionalValue(HardType::SuperHard),
              GlobalConf::GetInt(GlobalConfig::SuperHardAdditional));
    EXPECT_EQ(ConfigMgr::GetAdditionalValue(HardType::Hard), 30);
    user.CompatibleData = {.OldGameGoldGet = true, .OldBuySkill = true};
    EXPECT_EQ(ConfigMgr::GetBuyPowerCost(1), old[1]);
    EXPECT_EQ(ConfigMgr::GetAdditionalValue(HardType::Hard), GlobalConf::GetInt(GlobalConfig::HardAdditional));
}

class AllTables : public PlayerTest {
protected:
    ~AllTables() override { World::Reset(); }
    const BakedAssets assets;
};

TEST_F(AllTables, LoadInOneBatch) {
    int completed = 0;
    EnumEvent::Register(EventDefine::ConfigInitCompleted, [&] { completed++; });
    ConfigMgr::Instance().InitAsync();
    EXPECT_EQ(completed, 0);
    FinishBackground();
    EXPECT_EQ(completed, 1);
    EXPECT_EQ(ConfigMgr::Instance().GetConfigModule("GlobalConf"), &ConfigMgr::Get<GlobalConf>());
    EXPECT_GT(GlobalConf::GetInt(GlobalConfig::LevelMaxValue), 0);
    ConfigMgr::Instance().Init();
    EXPECT_NE(ConfigMgr::Instance().GetConfigModule("GlobalConf"), &ConfigMgr::Get<GlobalConf>());
    EXPECT_EQ(ConfigMgr::Get<LevelRewardConf>().GetBaseGold(HardType::SuperHard),
              ConfigMgr::GetAdditionalValue(HardType::SuperHard));
}

}  // namespace
