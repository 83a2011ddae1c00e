#include "events/newcomer/newcome_gift_helper.h"

#include "engine/assets/assets.h"
#include "events/newcomer/newcome_gift_ctrl.h"
#include "foundation/saves/user_module.h"
#include "home/home_test.h"
#include "inventory/prop_module.h"
#include "support/player_test.h"

namespace {

using namespace NewcomeGiftHelper;

using NewcomerGifts = PlayerTest;

TEST_F(NewcomerGifts, ComeOneAfterTheOther) {  // for 3, 5 and 7 levels
    for (int i = 0; i < 10; i++) User().NextLevel();
    EXPECT_EQ(GetProgressByIndex(1), 100);
    EXPECT_EQ(GetTotalProgress(), 66);
    const auto all = GetCurRemainAward();
    for (int stage = 0; stage < Stages; stage++) GetNewcomeGiftAwardByIndex(stage);
    EXPECT_EQ(User().NewcomeGiftIndex, 2);
    EXPECT_EQ(User().NewcomeTotalLv, 2);
    EXPECT_EQ(ReturnCurAllTotalLevel(), 10);
    EXPECT_EQ(GetCurRemainAward(), GetConfigAwardByIndex(2));
    for (int i = 0; i < 6; i++) User().NextLevel();
    EXPECT_EQ(GetTotalProgress(), 106);
    GetNewcomeGiftAwardByIndex(2);
    GetNewcomeGiftAwardByIndex(2);
    EXPECT_FALSE(User().IsInNewcomeGift());
    EXPECT_TRUE(GetCurRemainAward().empty());
    for (const auto& [id, count] : all) {
        if (id == PropID::InfiniteLife) continue;
        EXPECT_EQ(Inventory().GetPropNum(id), count) << int(id);
    }
}

TEST_F(NewcomerGifts, AreListedWithEachItemOnce) {
    EXPECT_EQ(MergeRewards(ParseRewards(std::vector{1, 100, 3, 1}), ParseRewards(std::vector{3, 2, 5, 1})),
              ParseRewards(std::vector{1, 100, 3, 3, 5, 1}));
}

using NewcomerGiftBar = HomeTest;

TEST_F(NewcomerGiftBar, FillsUpAndShowsItsTooltipForThreeSeconds) {
    Assets::Make("ui/SceneBase", World::Scene());
    const Ref<Node> bar = Assets::Make("ui/NewcomeGiftBar", World::Scene()), tip = bar->Find("TipRoot");
    const Ref<NewcomeGiftCtrl> ctrl = bar->Get<NewcomeGiftCtrl>();
    const Ref<Button> gift = bar->Find("GiftBtn")->Get<Button>();
    User().NewcomeTotalLv = GetCurConfigMaxInt();
    ctrl->ViewInit();
    ctrl->UpdateNewcomeGiftCtrl();
    EXPECT_FALSE(bar->Find("TreasureChestIcon")->IsOn());
    gift->Click();
    Play(2.8);
    EXPECT_TRUE(bar->Find("TreasureChestIcon")->IsOn());
    EXPECT_TRUE(tip->IsOn());
    Play(1);
    EXPECT_FALSE(tip->IsOn());
    gift->Click();
    EXPECT_FALSE(gift->interactable);
    ctrl->CloseClicked();
    EXPECT_FALSE(tip->IsOn());
    EXPECT_TRUE(gift->interactable);
}

}  // namespace
