#include "engine/scene/camera.h"

#include "support/scene_test.h"

namespace {

class Cameras : public SceneTest {};

TEST_F(Cameras, CanvasesFitTheViewOnEveryScreen) {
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
                 {{540, 1170}, 960, false, {1080, 2340}},  // a smaller view scales the canvas, not its layout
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
        eye->SetAt({0, 0});  // the canvas follows only in the next frame
        EXPECT_EQ(plate->WorldPosition(), (Point{3, -0.5f}));
    }
}

TEST_F(Cameras, ALetterboxMovesTheMiddle) {
    World::SetScreenPixels({1000, 1000});
    const Ref<Camera> camera = scene->Add<Camera>();
    camera->viewport = {0.25f, 0, 0.5f, 0.5f};
    EXPECT_EQ(WorldFromScreen({500, 750}), Point());
    EXPECT_EQ(WorldFromScreen({500, 500}), (Point{0, 9.6f}));
    EXPECT_EQ(ScreenFromWorld({0, -9.6f}), (Point{500, 1000}));
}

}  // namespace
