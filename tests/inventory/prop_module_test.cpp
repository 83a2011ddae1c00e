#include "inventory/prop_module.h"

#include "core/event_bus.h"
#include "foundation/saves/user_module.h"
#include "inventory/prop_classify.h"
#include "inventory/prop_conf.h"
#include "support/player_test.h"

namespace {

using Items = PlayerTest;

TEST_F(Items, GrantsEveryRewardInItsOwnWay) {
    const struct {
        std::vector<int> rewards;
        int coins;    // the return value
        PropID item;  // the item to check afterwards
        int count;
    } Cases[] = {
        {{1, 300'000}, 300'000, PropID::Gold, 300'000},
        {{1, 400'000, 50, 1}, 400'000, PropID::Gold, 300'000},  // too much at once
        {{}, 0, PropID::ThreeBallBooster, 1},
        {{10004, 30}, 30, PropID::Gold, 300'030},
        {{50, 1, 51}, 0, PropID::ThreeBallBooster, 1},  // of odd length: nothing
        {{10006, 7}, 0, PropID::RoleClothes, 0},
        {{10008, 8, 10008, 8}, 0, PropID::Moves, 10},
        {{5, 1800}, 0, PropID::InfiniteLife, 0},
        {{1, 2'000'000'000}, 2'000'000'000, PropID::Gold, 300'030},
    };
    for (const auto& test : Cases) {
        EXPECT_EQ(Inventory().AddRewards(ParseRewards(test.rewards)), test.coins);
        EXPECT_EQ(Inventory().GetPropNum(test.item), test.count);
    }
    EXPECT_TRUE(User().IsHaveClothes(7));
    EXPECT_EQ(User().GetInfiniteTime(), 1800);
    EXPECT_TRUE(Logged("Add Coins Too Much! 400000"));
    EXPECT_TRUE(Logged("Add Coins Too Much! 2000000000"));
    EXPECT_TRUE(Logged("AddRewards format error!"));

    EXPECT_EQ(Inventory().AddRewardsByProps({{PropID::Gold, 5}, {PropID::Star, 2}, {PropID::Gold, 6}}), 11);
    EXPECT_EQ(Inventory().GetPropNum(PropID::Star), 2);
    EXPECT_EQ(Inventory().AddRewardsByProps({}), 0);
    EXPECT_TRUE(Logged("AddRewards format error!"));
}

TEST_F(Items, SpendsOnlyWhatIsThere) {
    struct Listener : Object {
        void OnEvent(int id) { received += std::to_string(id) + " "; }
        std::string received;
    } listener;
    EnumEventIntParam::Register(EventDefine::PropUse, {&listener, &Listener::OnEvent});
    EnumEventIntParam::Register(EventDefine::PropAdd, {&listener, &Listener::OnEvent});
    EXPECT_EQ(Inventory().Add(PropID::RocketGun, 2, true), 2);
    EXPECT_FALSE(Inventory().Sub(PropID::RocketGun, 0));
    EXPECT_FALSE(Inventory().Sub(PropID::RocketGun, 3));
    EXPECT_TRUE(Inventory().Sub(PropID::RocketGun, 2));
    EXPECT_FALSE(Inventory().Sub(PropID::RocketGun, 1));
    EXPECT_EQ(listener.received, "60 60 ");
}

TEST_F(Items, TimedItemsRunOutAndAddUp) {
    constexpr auto Double = PropID::DoubleReward;
    Inventory().Add(Double, 600);
    clock->Advance(100);
    Inventory().Add(Double, 600);
    EXPECT_EQ(Inventory().GetInfiniteItemTime(Double), 1100);
    clock->Advance(1100);
    EXPECT_TRUE(Inventory().HasInfiniteItem(Double));
    clock->Advance(1);
    EXPECT_FALSE(Inventory().HasInfiniteItem(Double));
    Restart();
    EXPECT_NE(Inventory().Encode().find(R"("Id":14,"Num":0,"CdStartTime":0,"CdEndTime":0)"), std::string::npos);
    Inventory().AddInfiniteItem(Double, 600);
    EXPECT_EQ(Inventory().GetInfiniteItemTime(Double), 600);
    Inventory().SubInfiniteItem(Double, 1000);
    EXPECT_EQ(Inventory().GetInfiniteItemTime(Double), 0);
    Inventory().AddInfiniteItem(PropID::Gold, 600);
    EXPECT_FALSE(Inventory().HasInfiniteItem(PropID::Gold));
}

TEST_F(Items, DamagedDataIsRejected) {
    for (const char* text : {R"({"keys":[1]})", R"({"keys":[1,1],"values":[{"Num":1},{"Num":2}]})", "{}", "7"}) {
        EXPECT_NE(Inventory().Decode(text), PropModule::Decoded::Whole) << text;
    }
    EXPECT_EQ(Inventory().Decode(R"({"keys":[1,2],"values":[{"Id":1,"Num":9}]})"), PropModule::Decoded::Whole);
    EXPECT_EQ(Inventory().GetPropNum(PropID::Gold), 9);
    EXPECT_EQ(Inventory().GetPropNum(PropID::Star), 0);
}

TEST_F(Items, RewardsAreClassifiedForTheirAnimation) {
    const PropClassify classified(ParseRewards(std::vector{1, 100, 50, 2, 5, 1800, 1, 70}));
    EXPECT_EQ(classified.CoinsCount, 70);
    EXPECT_EQ(classified.UnlimitedLifeTime, 1800);
    ASSERT_EQ(classified.Props.size(), 1u);
    EXPECT_EQ(classified.Props[0].Id, PropID::ThreeBallBooster);
}

}  // namespace
