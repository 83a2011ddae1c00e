#include "engine/scene/draw_order.h"

#include "core/game_theme.h"
#include "engine/scene/camera.h"
#include "support/scene_test.h"

namespace {

class DrawOrder : public SceneTest {
protected:
    // Node names in draw order, back to front, with groups in parentheses.
    static std::string Order() {
        std::vector<DrawItem> items;
        ListWorld(items);
        std::string names;
        for (size_t i = 0, end = items.size(); i < end; i++) Add(items, i, names);
        return names;
    }
    static void Add(std::vector<DrawItem>& items, size_t index, std::string& names) {
        const DrawItem item = items[index];
        if (!item.branch) {
            names += item.node->Name() + " ";
            return;
        }
        const size_t first = items.size();
        if (item.node->clips) names += item.node->Name() + " ";
        names += "( ";
        ListBranch(item, items);
        for (size_t i = first, end = items.size(); i < end; i++) Add(items, i, names);
        items.resize(first);
        names += ") ";
    }
};

TEST_F(DrawOrder, LayersThenOrdersThenDepthThenTheTree) {
    const Ref<Node> a = Node::Make("a", scene), b = Node::Make("b", scene), c = Node::Make("c", scene);
    const Ref<Node> a1 = Node::Make("a1", a), a2 = Node::Make("a2", a);
    EXPECT_EQ(Order(), "a a1 a2 b c ");
    a->SetDepth(-1);  // nearer, along with its subtree
    a1->SetDepth(5);
    EXPECT_EQ(Order(), "a1 b c a a2 ");
    b->pictureOrder = 3;
    const Ref<Node> b1 = Node::Make("b1", b);  // inherits its parent's order
    EXPECT_EQ(Order(), "a1 c a a2 b b1 ");
    a1->order = 9;  // sorts its subtree as a group
    Node::Make("deep", a1)->pictureOrder = -5;
    EXPECT_EQ(Order(), "c a a2 b b1 ( deep a1 ) ");
    c->layer = DrawLayer::PopUI;
    a2->clips = true;
    Node::Make("cut", a2);
    EXPECT_EQ(Order(), "a a2 ( cut ) b b1 ( deep a1 ) c ");
    a->SetAlpha(0);  // invisible nodes are skipped
    b1->fades = true;
    EXPECT_EQ(Order(), "b ( b1 ) c ");
}

TEST_F(DrawOrder, UnderACanvasTheTreeAloneDecides) {
    const Ref<Node> front = Node::Make("front", scene), canvas = Node::Make("canvas", scene);
    const Ref<Node> near = Node::Make("near", canvas);
    Node::Make("far", canvas)->SetDepth(9);
    near->SetDepth(-9);
    canvas->Add<Canvas>();
    EXPECT_EQ(Order(), "front ( canvas near far ) ");
    front->pictureOrder = 1;
    canvas->SetDepth(-9);
    EXPECT_EQ(Order(), "( canvas near far ) front ");
    near->Add<Canvas>();
    near->order = 100;  // lifts it over the rest of its canvas
    EXPECT_EQ(Order(), "( canvas far ( near ) ) front ");
    near->Get<Canvas>()->Destroy();
    EXPECT_EQ(Order(), "( canvas near far ) front ");
}

TEST_F(DrawOrder, WhatIsBroughtToTheFrontLeavesAllGroups) {
    const Ref<Node> canvas = Node::Make("canvas", scene), popup = Node::Make("popup", canvas);
    const Ref<Node> button = Node::Make("button", popup), hand = Node::Make("hand", canvas);
    Node::Make("label", button);
    canvas->Add<Canvas>();
    popup->fades = popup->clips = true;
    EXPECT_EQ(Order(), "( canvas popup ( button label ) hand ) ");
    BringToFront(hand);
    BringToFront(button);
    BringToFront(hand);
    EXPECT_EQ(Order(), "( canvas popup ( ) ) ( button label ) ( hand ) ");
    popup->SetAlpha(0);
    EXPECT_EQ(Order(), "( canvas ) ( hand ) ") << "it still fades with its ancestors";
    popup->SetAlpha(1);
    popup->SetOn(false);
    hand->Destroy();
    EXPECT_EQ(Order(), "( canvas ) ");
    popup->SetOn(true);
    PutBack(button);
    EXPECT_EQ(Order(), "( canvas popup ( button label ) ) ");
}

}  // namespace
