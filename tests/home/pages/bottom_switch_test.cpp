#include "home/pages/bottom_switch.h"

#include "engine/ui/button.h"
#include "foundation/saves/user_module.h"
#include "home/home_test.h"
#include "ui/input_block.h"

namespace {

class BottomSwitchTest : public HomeTest {
protected:
    BottomSwitchTest() {
        pager = Assets::Make("View/MainView", World::Scene());
        pager->Find("ViewNode")->Destroy();
        Play(0.05);
        bar = BottomSwitch::Instance;
    }
    static std::vector<int> XPositions(const std::vector<Ref<Node>>& nodes) {
        std::vector<int> positions;
        for (const Ref<Node>& node : nodes) positions.push_back(int(node->Position().x));
        return positions;
    }
    void Tap(int tab) { bar->fields.buttons[size_t(tab)]->Get<Button>()->Click(); }

    Ref<Node> pager;
    Ref<BottomSwitch> bar;
};

TEST_F(BottomSwitchTest, TabsShiftAroundTheSelectedOne) {
    const struct {
        int tab;
        std::vector<int> tabs, lines;
    } cases[] = {{2, {-449, -267, 1, 269, 451}, {-358, -176, 178, 360}},
                 {0, {-363, -95, 87, 269, 451}, {-186, -4, 178, 360}},
                 {3, {-449, -267, -85, 183, 451}, {-358, -176, 6, 360}},
                 {4, {-449, -267, -85, 97, 365}, {-358, -176, 6, 188}}};
    for (const auto& wanted : cases) {
        bar->Select(wanted.tab);
        Play(1);
        EXPECT_EQ(XPositions(bar->fields.buttons), wanted.tabs);
        EXPECT_EQ(XPositions(bar->fields.lines), wanted.lines);
        EXPECT_EQ(XPositions({bar->fields.select}), std::vector{wanted.tabs[size_t(wanted.tab)]});
        for (int i = 0; i < 5; i++) {
            EXPECT_EQ(bar->fields.buttons[size_t(i)]->Find("Text")->IsOn(), i == wanted.tab);
        }
    }
}

TEST_F(BottomSwitchTest, OnlyTapsAndSwipesCallListeners) {
    std::vector<int> taps, swipes;
    bar->OnMoveIndex.Add({[&](int index) { taps.push_back(index); }});
    bar->OnDragMoveIndex.Add({[&](int index) { swipes.push_back(index); }});
    Tap(2);  // already selected
    Tap(1);
    EXPECT_TRUE(bar->IsInMove());
    bar->ChangeMoveState(false);
    bar->DragMove(2);
    bar->Select(4);
    const InputBlock block = Block(Input::Buttons);
    Tap(0);
    EXPECT_EQ(taps, std::vector{1});
    EXPECT_EQ(swipes, std::vector{2});
    EXPECT_EQ(bar->Selected(), 4);
}

TEST_F(BottomSwitchTest, TheHighlightFollowsADragAndReturns) {
    bar->OnDragBegin();
    bar->OnDragMove(0.5);
    EXPECT_EQ(XPositions({bar->fields.select}), std::vector{41});
    bar->OnDragCancel();
    Play(1);
    EXPECT_EQ(XPositions({bar->fields.select}), std::vector{1});
}

TEST_F(BottomSwitchTest, NewClothesArePointedOut) {
    const Ref<Node> tip = pager->Find("BottomPanel/BottomBtnItem (3)/TipImg");
    EXPECT_FALSE(tip->IsOn());
    User().SetNewClothesIndex(5);
    EXPECT_TRUE(tip->IsOn());
    Tap(3);
    EXPECT_FALSE(tip->IsOn());
}

}  // namespace
