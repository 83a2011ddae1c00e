#include "engine/scene/camera.h"

#include "core/game_theme.h"
#include "engine/scene/draw_order.h"
#include "support/scene_test.h"

namespace {

class View : public SceneTest {
protected:
    // A node with a name for each word; what the painter would draw, back to front.
    static std::string Order() {
        std::vector<DrawItem> items;
        ListWorld(items);
        std::string names;
        for (size_t i = 0, end = items.size(); i < end; i++) Add(items, i, names);
        return names;
    }
    static void Add(std::vector<DrawItem>& items, size_t place, std::string& names) {
        const DrawItem item = items[place];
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

TEST_F(View, LayersThenOrdersThenDepthThenTheTree) {
    const Ref<Node> a = Node::Make("a", scene), b = Node::Make("b", scene), c = Node::Make("c", scene);
    const Ref<Node> a1 = Node::Make("a1", a), a2 = Node::Make("a2", a);
    EXPECT_EQ(Order(), "a a1 a2 b c ");
    a->SetDepth(-1);  // nearer, with what hangs below it
    a1->SetDepth(5);
    EXPECT_EQ(Order(), "a1 b c a a2 ");
    b->pictureOrder = 3;
    const Ref<Node> b1 = Node::Make("b1", b);  // its default is that of the node above
    EXPECT_EQ(Order(), "a1 c a a2 b b1 ");
    a1->order = 9;  // takes its branch along
    Node::Make("deep", a1)->pictureOrder = -5;
    EXPECT_EQ(Order(), "c a a2 b b1 ( deep a1 ) ");
    c->layer = DrawLayer::PopUI;
    a2->clips = true;
    Node::Make("cut", a2);
    EXPECT_EQ(Order(), "a a2 ( cut ) b b1 ( deep a1 ) c ");
    a->SetAlpha(0);  // nobody sees it
    b1->fades = true;
    EXPECT_EQ(Order(), "b ( b1 ) c ");
}

TEST_F(View, UnderACanvasTheTreeAloneDecides) {
    const Ref<Node> front = Node::Make("front", scene), canvas = Node::Make("canvas", scene);
    const Ref<Node> near = Node::Make("near", canvas);
    Node::Make("far", canvas)->SetDepth(9);
    near->SetDepth(-9);
    canvas->Add<Canvas>();
    EXPECT_EQ(Order(), "front ( canvas near far ) ");
    front->pictureOrder = 1;
    canvas->SetDepth(-9);
    EXPECT_EQ(Order(), "( canvas near far ) front ");
    near->Add<Canvas>()->SetOrder(100);  // lifts it over the rest of its canvas
    EXPECT_EQ(Order(), "( canvas far ( near ) ) front ");
    near->Get<Canvas>()->Destroy();
    EXPECT_EQ(Order(), "( canvas near far ) front ");
}

TEST_F(View, WhatIsBroughtToTheFrontLeavesAllGroups) {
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
    popup->SetOn(false);
    hand->Destroy();
    EXPECT_EQ(Order(), "( canvas ) ");
    popup->SetOn(true);
    PutBack(button);
    EXPECT_EQ(Order(), "( canvas popup ( button label ) ) ");
}

TEST_F(View, CanvasesStandBeforeTheCameraOnEveryScreen) {
    const Ref<Node> eye = Node::Make("eye", scene), plate = Node::Make("plate", scene);
    Placement stretched;
    stretched.anchor = {{0.5f, 0.5f}, true, true};
    plate->SetPlacement(stretched);
    const Ref<Camera> camera = eye->Add<Camera>();
    const Ref<Canvas> canvas = plate->Add<Canvas>();
    const Ref<Node> corner = Node::Make("corner", plate);
    Placement placement;
    placement.anchor.place = {1, 1};
    corner->SetPlacement(placement);
    const struct {
        Size pixels;
        float size;
        bool match;
        Size canvas;
    } cases[] = {{{1080, 1920}, 960, false, {1080, 1920}},
                 {{540, 1170}, 1170, false, {1080, 2340}},
                 {{540, 1170}, 960, false, {1080, 2340}},  // a camera that doesn't fit: smaller things, the same screen
                 {{1536, 2048}, 960, true, {1440, 1920}},
                 {{1536, 2048}, 960, false, {1080, 1440}}};
    for (const auto& [pixels, size, match, expected] : cases) {
        World::SetScreenPixels(pixels);
        camera->fields.size = size;
        canvas->matchHeight = match;
        eye->SetAt({300, -50});
        RunFrames(1);
        EXPECT_NEAR(plate->GetSize().width, expected.width, 1e-3);
        EXPECT_NEAR(plate->GetSize().height, expected.height, 1e-3);
        EXPECT_NEAR(Distance(ScreenFromWorld(corner->WorldPosition()), {pixels.width, 0}), 0, 0.01);
        EXPECT_NEAR(Distance(WorldFromScreen({pixels.width / 2, pixels.height / 2}), {3, -0.5f}), 0, 1e-4);
        eye->SetAt({0, 0});  // until the next picture all stays where it was
        EXPECT_EQ(plate->WorldPosition(), (Point{3, -0.5f}));
    }
}

TEST_F(View, ALetterboxMovesTheMiddle) {
    World::SetScreenPixels({1000, 1000});
    const Ref<Camera> camera = scene->Add<Camera>();
    camera->viewport = {0.25f, 0, 0.5f, 0.5f};
    EXPECT_EQ(WorldFromScreen({500, 750}), Point());
    EXPECT_EQ(WorldFromScreen({500, 500}), (Point{0, 9.6f}));
    EXPECT_EQ(ScreenFromWorld({0, -9.6f}), (Point{500, 1000}));
}

}  // namespace
