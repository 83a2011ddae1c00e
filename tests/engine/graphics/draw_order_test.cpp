#include "engine/graphics/draw_order.h"

#include "engine/graphics/camera.h"
#include "engine/graphics/image.h"
#include "engine/graphics/shapes.h"
#include "support/scene_test.h"

namespace {

class DrawOrder : public SceneTest {
protected:
    Ref<Node> Add(const char* name, Ref<Node> parent, std::optional<int> spriteOrder = {}) {
        const Ref<Node> node = Node::Make(name, parent);
        node->Add<Sprite>()->fields.order = spriteOrder;
        return node;
    }
    static std::string Order() {  // clips and fades as brackets
        std::string names;
        for (const auto& [kind, node] : FindDrawOrder()) {
            const char* const signs[] = {"", "[", "]", "(", ")"};
            names += kind == DrawStep::Show ? node->Name().size() == 1 ? node->Name() : "" : signs[kind];
        }
        return names;
    }
};

TEST_F(DrawOrder, TheTreeDecidesThenNumbers) {
    const auto a = Add("a", scene), b = Add("b", a), c = Add("c", scene);
    EXPECT_EQ(Order(), "abc");
    a->Get<Sprite>()->fields.order = 5;  // b too: it says nothing itself
    EXPECT_EQ(Order(), "cab");
    b->Get<Sprite>()->fields.order = -1;
    EXPECT_EQ(Order(), "bca");
    a->order = 0;  // now b can't leave it any more
    EXPECT_EQ(Order(), "bac");
    c->layer = Layer::SceneEffect;
    a->order = 1000;
    EXPECT_EQ(Order(), "bac");
    c->layer = Layer::Ball;  // only tells whom a ray hits
    EXPECT_EQ(Order(), "cba");
    a->SetOn(false);
    EXPECT_EQ(Order(), "c");
}

TEST_F(DrawOrder, DepthCountsInTheWorldButNotInCanvases) {
    const auto a = Add("a", scene), b = Add("b", a), c = Add("c", scene);
    c->SetDepth(1);
    b->SetDepth(-2);
    EXPECT_EQ(Order(), "cab");
    const auto canvas = Node::Make("canvas", scene);
    canvas->Add<Canvas>()->fields.order = 1;
    for (const auto& node : {a, c}) node->SetParent(canvas, Keep::Local);
    EXPECT_EQ(Order(), "abc");
}

TEST_F(DrawOrder, ClipsAndFadesKeepTheirBranchTogether) {
    const auto a = Add("a", scene), c = Add("c", scene);
    Add("b", a, 7);
    a->Add<Clip>();
    EXPECT_EQ(Order(), "a[b]c");
    c->SetAlpha(0.5f);
    EXPECT_EQ(Order(), "a[b](c)");
    c->SetAlpha(0);
    EXPECT_EQ(Order(), "a[b]");
}

TEST_F(DrawOrder, CanvasesStandBeforeTheCamera) {
    const auto canvas = Node::Make("canvas", scene), nested = Node::Make("nested", canvas, {10, 0});
    canvas->Add<Canvas>();
    nested->Add<Canvas>();
    const auto camera = Node::Make("camera", scene)->Add<Camera>();
    camera->node->SetWorldPosition({1, 5});
    camera->SetSize(4.8f);  // sees half as much
    RunFrames(1);
    EXPECT_EQ(canvas->WorldPosition(), (Point{1, 5}));
    EXPECT_EQ(nested->WorldPosition(), (Point{1.05f, 5}));
    EXPECT_EQ(WorldToScreen({1, 6}), (Point{0, 200}));
    EXPECT_EQ(ScreenToWorld({0, 200}), (Point{1, 6}));
}

}  // namespace
