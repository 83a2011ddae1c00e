/*
 * Opens the tip of a gift near the right edge with four rewards and then with one, and checks that
 * it stays on the screen, shows each reward and closes on a tap elsewhere, which frees the button
 * again.
 */
#include "rewards/rewards_tip.h"

#include "engine/ui/button.h"
#include "home/home_test.h"
#include "rewards/prop_view.h"
#include "support/touch_test.h"
#include "ui/popups/blank_click.h"

namespace {

class Page : public HomeTest {
protected:
    static void RunFrames(int count) { Play(count * 0.05); }
};
using RewardsTipTest = WithTouches<Page>;

TEST_F(RewardsTipTest, ListsWhatIsInAGiftAndStaysOnTheScreen) {
    Assets::Make("ui/SceneBase", World::Scene());
    const Ref<Node> gift = Node::Make("Gift", World::Scene(), {440, 0}), root = Node::Make("TipRoot", gift, {0, 60});
    gift->SetSize({100, 100});
    root->Add<BlankClick>();
    root->SetOn(false);
    const Ref<Button> button = gift->Add<Button>();
    for (const auto& rewards : {std::vector{1, 100, 50, 1, 5, 3600, 60, 2}, std::vector{50, 3}}) {
        RewardsTip::Open(root, button, ParseRewards(rewards), "RewardTip/RewardsTipDown");
        Play(0.5);
        const Ref<Node> row = root->GetBelow<RewardsTip>()->node->Find("Rewards");
        // World positions times 100 are in the unit of the sizes; with half its width added, the
        // row's right end must not pass 540.
        EXPECT_LE(row->WorldPosition().x * 100 + row->GetSize().width / 2, 540);
        size_t shown = 0;
        // Inactive views do not count, as the second list is shorter than the first.
        for (const auto& view : row->GetAllBelow<PropView>()) shown += view->node->IsActive();
        EXPECT_EQ(shown, rewards.size() / 2);
        EXPECT_FALSE(button->interactable);
        Tap({-300, -500});
        Play(0.5);
        EXPECT_TRUE(button->interactable);
        EXPECT_FALSE(row->IsActive());
    }
}

}  // namespace
