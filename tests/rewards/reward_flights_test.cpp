/*
 * Plays reward effects frame by frame and checks what is visible at chosen moments: where items
 * are, which number a text shows, whether input is blocked. A fixture builds the home scene with a
 * gold bar and a button, and Neighbours::flightTarget sends gold to the bar's icon and other items
 * to the button. Tests start effects and move time on with Play, so the seconds here are tied to
 * the durations inside the effects.
 */
#include "engine/text/text.h"
#include "home/home_test.h"
#include "inventory/prop_module.h"
#include "rewards/area_effect.h"
#include "rewards/effect_mgr.h"
#include "rewards/got_rewards_effect.h"
#include "rewards/neighbours.h"
#include "rewards/pop_ui_effect.h"
#include "rewards/prop_view.h"
#include "rewards/reward_jump.h"
#include "rewards/rewards_view.h"
#include "ui/input_block.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/top_bar.h"

namespace {

class RewardFlights : public HomeTest {
protected:
    RewardFlights() {
        Assets::Make("ui/SceneBase", World::Scene());
        goldBar = Assets::Make("ui/TopBar", World::Scene());
        button = Node::Make("Button", World::Scene(), {0, -2000});  // slid out
        // The button is still slid out, so its flights get the place where it will rest. A test
        // may replace this function, as the one on the standard animation does.
        Neighbours::flightTarget = [this](PropID item) {
            return IsGold(item) ? FlyTarget(goldBar->Find("Icon")) : FlyTarget(button, ButtonAtRest);
        };
        Play(0.1);
    }
    std::string ShownGold() const { return goldBar->Find("Number")->Get<Text>()->Words(); }

    static constexpr Point ButtonAtRest = {0, -7};
    Ref<Node> goldBar, button;
};

TEST_F(RewardFlights, ItemsLeaveOneByOneAndOutliveTheirPopup) {
    const Ref<Node> popup = Assets::Make("PopView/CollectRewards", World::Scene());
    const RewardList rewards = ParseRewards(std::vector{50, 1, 51, 1, 52, 1, 60, 1, 61, 1});
    const auto views = PropView::ShowList(popup->Find("Rewards"), rewards);
    const Point lastStart = views.back()->node->WorldPosition();
    const Tween flight = EffectMgr::Instance->RunRewardsFly(views);
    // The popup goes while the flight runs, but `views` are still used below. A Ref turns false
    // once its object is gone, which is how the landings are seen.
    popup->Destroy();

    // The items start staggered: after 0.35 s the last has not moved, at 0.55 s the first has
    // landed, at 0.85 s the last is under way and at 1.05 s all is over.
    Play(0.35);
    EXPECT_NEAR(Length(views.back()->node->WorldPosition() - lastStart), 0, 0.01);
    Play(0.2);
    EXPECT_FALSE(views.front());
    Play(0.3);
    EXPECT_TRUE(flight);
    EXPECT_LT(Length(views.back()->node->WorldPosition() - ButtonAtRest), Length(lastStart - ButtonAtRest));
    Play(0.2);
    EXPECT_FALSE(flight);
    EXPECT_FALSE(views.back());
    EXPECT_EQ(button->Scale().x, 1);  // although its pulses overlapped
}

TEST_F(RewardFlights, OverlappingShowersCountTheBarUpToTheInventory) {
    // The inventory already holds both amounts, so the bar starts from 1105 - 100 - 5 = 1000. The
    // 1012 is a value on the way.
    Inventory().Add(PropID::Gold, 1105);
    int ended = 0;
    for (const int amount : {100, 5}) {
        AreaEffect::Instance->PlayGoldEffect({}, goldBar->Find("Icon"), amount).Then([&] { ended++; });
    }
    Play(1);
    EXPECT_EQ(ShownGold(), "1000");
    Play(0.25);
    EXPECT_EQ(ShownGold(), "1012");
    Play(0.75);
    EXPECT_EQ(ShownGold(), "1105");
    EXPECT_EQ(ended, 2);
}

TEST_F(RewardFlights, GoldCountsUpOnlyInWorldSlots) {
    const auto shown = [](Ref<PropView> view) { return view->node->Find("GoldNum")->Get<Text>()->Words(); };
    const auto show = [](const char* slot) {
        return PropView::Show(Assets::Make(slot, World::Scene()), PropID::Gold, 300);
    };
    const Ref<PropView> ui = show("ui/ItemSlot"), world = show("ui/ItemSprite"), still = show("ui/ItemSprite");
    // Stopping the animation puts up the full 300 at once, while the other sprite starts from 0.
    still->DisableNumAnimation();
    EXPECT_EQ(shown(ui) + " " + shown(world) + " " + shown(still), "300 0 300");
    Play(1.6);
    EXPECT_EQ(shown(world), "300");
}

TEST_F(RewardFlights, LargeItemsSettleInTheirPlaceAtFullSize) {
    const Ref<Node> parent = Node::Make("Parent", World::Scene());
    EffectMgr::CreateBigProp(parent, PropID::RocketGun, 2, {3, 4}, {0, 0}, 0.3f);
    bool isShown = false;
    const Action shown(EffectMgr::Instance.Get(), [&] { isShown = true; });
    const Ref<Node> dropped = EffectMgr::Instance->CreateBigPropTest(PropID::RocketGun, 2, shown);
    Play(1.2);
    EXPECT_TRUE(isShown);
    for (const Ref<Node>& item : {parent->Children().front(), dropped}) {
        EXPECT_NEAR(Length(item->WorldPosition()), 0, 0.01);
        EXPECT_NEAR(item->Scale().x, 1, 0.01);
    }
}

TEST_F(RewardFlights, ALifeInFlightFreezesTheGameOnlyUntilItsBurstEnds) {
    const Ref<PropView> life = PropView::Show(Assets::Make("ui/ItemSlot", World::Scene()), PropID::Life, 1);
    PopUIEffect::Instance->GetLifeFly(life->node, FlyTarget(button, ButtonAtRest));
    Play(0.3);
    EXPECT_TRUE(IsBlocked(Input::Buttons));
    Play(3);
    EXPECT_FALSE(life);
    EXPECT_FALSE(IsBlocked(Input::Buttons));
}

// The routine ends when the first icon lands, so after 1.5 s its handle is false while icons are
// still there. All twelve appear, unlike the doubled reward below, which stops at eight.
TEST_F(RewardFlights, ARowOfDoubledRewardsEndsAtItsFirstLandingAndHasNoCap) {
    const RoutineHandle row = EffectMgr::Instance->Run(PlayUIDoubleRewards({}, button, 12));
    const auto icons = [] { return World::Scene()->GetAllBelow<RewardJump>().size(); };
    EXPECT_EQ(icons(), 12u);
    Play(1.5);
    EXPECT_FALSE(row);
    EXPECT_GT(icons(), 0u);
    Play(3);
    EXPECT_EQ(icons(), 0u);
}

TEST_F(RewardFlights, ADoubledRewardDoublesItsNumberAndItsIconsUpToEight) {
    const RoutineHandle row = EffectMgr::Instance->Run(PlayDoubleReward("Other/OneKey", false, {}, button, 5));
    const auto number = [] { return AreaEffect::Instance->node->GetBelow<Text>(); };
    EXPECT_EQ(World::Scene()->GetAllBelow<RewardJump>().size(), 8u + 1);  // with the badge
    EXPECT_EQ(number()->Words(), "+4");
    Play(1.1);
    EXPECT_EQ(number()->Words(), "+8");
    Play(3);
    EXPECT_FALSE(row);
    EXPECT_FALSE(number());
}

TEST_F(RewardFlights, InTheStandardAnimationOnlySkillsHaveTheirOwnTarget) {
    const Ref<Node> own = Node::Make("Own", World::Scene());
    // Offers a target of its own to both items. The coin must fly to the button all the same; only
    // the gun goes to `own`.
    Neighbours::flightTarget = [&](PropID item) {
        return FlyTarget(item == PropID::AttireCoin || item == PropID::RocketGun ? own : button);
    };
    for (const auto& [item, target] : {std::pair{PropID::AttireCoin, button}, {PropID::RocketGun, own}}) {
        Ref<Node> pulsed;
        GotRewardsEffect::Instance->MainShowRewards(0, {{item, 3}});
        // A pulse is a passing change of scale that a single look at the end could miss, so each
        // of the 150 frames (3 s) is checked and the last node seen pulsing is kept.
        for (int frame = 0; frame < 150; frame++) {
            World::RunFrame(0.02);
            for (const Ref<Node>& each : {own, button}) {
                if (each->Scale().x != 1) pulsed = each;
            }
        }
        EXPECT_EQ(pulsed, target) << int(item);
    }
}

TEST_F(RewardFlights, TheWheelsGoldIsCollectedOnceAfterItsJump) {
    // The 60 are in the inventory before the wheel pays, so the bar counts from 0 to 60 and passes
    // 10 on the way.
    Inventory().Add(PropID::Gold, 60);
    const auto view = UIMgr::Instance->Open<RewardsView>("RewardsView", PopType::Overlay, PopupStyle::None);
    int collected = 0;
    const auto collect = [&] {
        collected++;
        AreaEffect::Instance->GoldEffectPopUITurnTable({}, goldBar->Find("Icon"), 60);
    };
    view->UpdateRewards(PropID::Gold, 60, {EffectMgr::Instance.Get(), collect});
    // Too early: the jump still runs, so this call collects nothing. The one a second later does.
    view->OnGetRewards();
    EXPECT_EQ(collected, 0);
    Play(1);
    view->OnGetRewards();
    EXPECT_EQ(collected, 1);
    Play(1.25);
    EXPECT_FALSE(view);
    EXPECT_TRUE(IsBlocked(Input::Buttons));
    EXPECT_EQ(ShownGold(), "10");
    Play(0.6);
    EXPECT_FALSE(IsBlocked(Input::Buttons));
    EXPECT_EQ(ShownGold(), "60");
}

// Both texts cut off instead of rounding: 3599 s is 59m. The exact one keeps hours and minutes, so
// 5400 s is 1h30m, while the rough one keeps the larger unit alone, 1h. Below a minute they differ
// too: 0h and 0m.
TEST(RewardDurations, AreExactInSlotsAndRoughInFlight) {
    const struct {
        int seconds;
        const char *exact, *rough;
    } Cases[] = {
        {59, "0h", "0m"}, {1800, "30m", "30m"}, {3599, "59m", "59m"}, {3600, "1h", "1h"}, {5400, "1h30m", "1h"}};
    for (const auto& test : Cases) {
        EXPECT_EQ(DurationText(test.seconds), test.exact);
        EXPECT_EQ(RoughDurationText(test.seconds), test.rough);
    }
}

}  // namespace
