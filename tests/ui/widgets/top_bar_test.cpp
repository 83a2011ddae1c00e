#include "ui/widgets/top_bar.h"

#include "engine/text/text.h"
#include "home/home_test.h"
#include "inventory/prop_module.h"

namespace {

class CounterBar : public HomeTest {
protected:
    CounterBar() {
        Assets::Make("ui/SceneBase", World::Scene());
        auto& inventory = Inventory();
        inventory.Add(PropID::Gold, 180 - inventory.GetPropNum(PropID::Gold));
        bar = Assets::Make("ui/TopBar", World::Scene())->Get<TopBar>();
        Play(0.1);
    }
    int Shown() const { return std::stoi(bar->node->Find("Number")->Get<Text>()->Words()); }

    Ref<TopBar> bar;
};

TEST_F(CounterBar, CountsToTheInventoryInASecond) {
    bool isDone = false;
    bar->SetNum(120);
    bar->DigitalAnimation([&] { isDone = true; });
    Play(0.8);
    EXPECT_GT(Shown(), 120);
    EXPECT_LT(Shown(), 180);
    EXPECT_FALSE(isDone);
    Play(0.3);
    EXPECT_EQ(Shown(), 180);
    EXPECT_TRUE(isDone);
}

TEST_F(CounterBar, SwellsBeforeItSpends) {
    const RoutineHandle spending = bar->Run(bar->PlayUseStar(3, Node::Make("Target", World::Scene())));
    EXPECT_EQ(Shown(), 177);
    Play(0.28);
    EXPECT_NEAR(bar->node->Scale().x, 1.2, 0.01);
    Play(0.3);
    EXPECT_EQ(bar->node->Scale().x, 1);
    EXPECT_TRUE(spending);
    Play(2);
    EXPECT_FALSE(spending);
}

}  // namespace
