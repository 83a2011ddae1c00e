#include "engine/graphics/painter.h"

#include <filesystem>

#include "engine/graphics/image.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/shapes.h"
#include "engine/graphics/texture_atlas.h"
#include "engine/scene/camera.h"
#include "engine/text/text.h"
#include "support/allocations.h"
#include "support/baked_assets.h"
#include "support/expect_log.h"
#include "support/pictures.h"
#include "support/scene_test.h"

namespace {

// Draws real frames, a tenth as large as the screen.
class PainterTest : public SceneTest {
protected:
    static void SetUpTestSuite() { renderer = Renderer::Open({"", 108, 192, false}); }
    static void TearDownTestSuite() { renderer.reset(); }
    void SetUp() override {
        ASSERT_TRUE(renderer);
        pictures.Add("red", 20, 20, 0xff0000, "- 0 0 5 5 5 5");
        pictures.Add("green", 40, 20, 0x00ff00);
        pictures.Use();
        World::SetScreenPixels({108, 192});
        Painter::SetRenderer(renderer.get());
        Painter::SetClearColor(Rgb(0x000000));
        Pictures::SetDetail(1);  // an earlier test may have run on a low-end device
    }
    ~PainterTest() override { Painter::SetRenderer(nullptr); }

    Ref<Image> AddImage(Point at, Size size, const Picture& picture = {}) {
        const Ref<Node> node = Node::Make("image", scene, at);
        node->SetSize(size);
        const Ref<Image> image = node->Add<Image>();
        image->fields.picture = picture;
        return image;
    }
    unsigned PixelAt(Point place) {  // canvas units around the middle
        const Pixels pixels = renderer->Read();
        const int x = int(54 + place.x / 10), y = int(96 - place.y / 10);
        const uint8_t* p = &pixels.bytes[size_t(y * pixels.width + x) * 4];
        return unsigned(p[0] << 16 | p[1] << 8 | p[2]);
    }
    void Draw() { EXPECT_TRUE(Painter::SavePicture(std::filesystem::temp_directory_path() / "painter-test.png")); }

    static std::unique_ptr<Renderer> renderer;
    TestPictures pictures;
};
std::unique_ptr<Renderer> PainterTest::renderer;

TEST_F(PainterTest, PicturesComeWhenTheyAreLoadedAndAfterLostContexts) {
    AddImage({0, 0}, {400, 400}, "green");
    RunFrames(1);
    EXPECT_EQ(PixelAt({0, 0}), 0x000000u);  // not loaded yet, and the frame didn't block
    Draw();
    EXPECT_EQ(PixelAt({0, 0}), 0x00ff00u);
    EXPECT_EQ(PixelAt({0, 150}), 0x000000u);  // aspect ratio is kept
    ASSERT_TRUE(renderer->Restart());
    Draw();
    EXPECT_EQ(PixelAt({0, 0}), 0x00ff00u);
}

TEST_F(PainterTest, SmallPicturesShareATexture) {
    pictures.Add("large", 300, 20, 0x0000ff);
    pictures.Use();
    AddImage({-300, 0}, {200, 200}, "red");
    AddImage({0, 0}, {200, 200}, "green");
    AddImage({300, 0}, {200, 200}, "large");
    for (float detail : {1.f, 0.5f}) {
        Pictures::SetDetail(detail);
        ASSERT_TRUE(renderer->Restart());
        Draw();
        EXPECT_EQ(Painter::LastFrame().calls, 2);
        EXPECT_EQ(PixelAt({-395, 95}), 0xff0000u);  // up to the corner
        EXPECT_EQ(PixelAt({0, 0}), 0x00ff00u);
        EXPECT_EQ(PixelAt({300, 0}), 0x0000ffu);
    }
    Pictures::SetDetail(1);
}

TEST_F(PainterTest, WhatIsCoveredIsNotDrawnAndNoPixelChanges) {
    const BakedAssets baked;
    World::SetScreenPixels({108, 192});
    AddImage({0, 0}, {1080, 1920})->fields.color = Rgb(0x123456);
    AddImage({0, 0}, {2000, 2000}, "ui/page-wall");
    AddImage({33, -17}, {900, 900}, "fx/rays")->node->SetRotation(20);
    AddImage({-200, 300}, {700, 700}, "fx/rays")->fields.shine = 0.4f;
    const Ref<Image> faded = AddImage({100, 500}, {600, 600});
    faded->node->SetAlpha(0.5f);
    Node::Make("inner", faded->node)->Add<Image>()->node->SetSize({300, 800});
    AddImage({5, 205}, {615, 515})->fields.color = Rgb(0xff8800);

    Painter::SetCulling(false);
    Draw();
    const Pixels all = renderer->Read();
    const float fill = Painter::LastFrame().fill;
    Painter::SetCulling(true);
    Draw();
    EXPECT_LT(Painter::LastFrame().fill, fill - 1.2f);
    EXPECT_TRUE(
        std::ranges::equal(all.bytes, renderer->Read().bytes, [](int a, int b) { return std::abs(a - b) <= 3; }));
}

TEST_F(PainterTest, AFrameThatEqualsTheLastIsNotDrawn) {
    const Ref<Image> image = AddImage({0, 0}, {400, 400}, "green");
    Draw();
    const auto isDrawn = [] {
        RunFrames(1);
        return Painter::LastFrame().isNew;
    };
    EXPECT_FALSE(isDrawn());
    image->node->SetPosition({1, 0});
    EXPECT_TRUE(isDrawn());
    EXPECT_FALSE(isDrawn());
    Painter::Invalidate();
    EXPECT_TRUE(isDrawn());
}

TEST_F(PainterTest, LargePicturesAreAsSharpAsTheWindowAndStayWhileItGrows) {
    ASSERT_TRUE(renderer->Restart());  // without the pictures of earlier tests
    pictures.Add("wall", 1000, 1000, 0x0000ff);
    pictures.Use();
    Draw();
    const size_t without = Pictures::TextureBytes();
    AddImage({0, 0}, {400, 400}, "wall");
    Draw();
    EXPECT_EQ(Pictures::TextureBytes() - without, 250 * 250 * 4);
    World::SetScreenPixels({540, 960});
    RunFrames(1);
    EXPECT_EQ(Painter::LastFrame().quads, 1);
    Draw();
    EXPECT_EQ(Pictures::TextureBytes() - without, 500 * 500 * 4);
}

TEST_F(PainterTest, UnknownPicturesAreVisibleAndLoggedOnce) {
    AddImage({0, 0}, {100, 100}, "nowhere");
    EXPECT_TRUE(Logged("no picture \"nowhere\""));
    AddImage({300, 0}, {100, 100}, "nowhere");
    Draw();
    EXPECT_EQ(PixelAt({0, 0}), 0xff00ffu);
}

TEST_F(PainterTest, NodesAreAsLargeAsTheirPicture) {
    const Ref<Node> node = Node::Make("image", scene);
    const Ref<Image> image = node->Add<Image>();
    image->SetPicture("red");
    EXPECT_EQ(node->GetSize(), (Size{20, 20}));
    image->SetPicture("green");
    EXPECT_EQ(node->GetSize(), (Size{40, 20}));
}

TEST_F(PainterTest, FillsShowAPart) {
    struct Case {
        Fill fill;
        bool sliced;
        std::vector<Point> seen, hidden;
    };
    const std::vector<Case> cases = {
        {{FillFrom::Left, 0.25f}, false, {{-80, 0}}, {{-40, 0}, {80, 0}}},
        {{FillFrom::Right, 0.25f}, false, {{80, 0}}, {{40, 0}, {-80, 0}}},
        {{FillFrom::Top, 0.5f}, false, {{80, 50}}, {{80, -50}}},
        {{FillFrom::Bottom, 0.5f}, false, {{80, -50}}, {{80, 50}}},
        {{FillFrom::Circle, 0.375f}, false, {{50, 80}, {80, -50}}, {{50, -80}, {-50, 50}}},
        {{FillFrom::Left, 0.01f}, true, {{-80, 0}, {80, 0}}, {}},  // a bar is at least round
    };
    const Ref<Image> image = AddImage({0, 0}, {200, 200}, "red");
    for (const Case& c : cases) {
        image->fields.fill = c.fill;
        image->fields.sliced.on = c.sliced;
        Draw();
        for (const Point at : c.seen)
            EXPECT_EQ(PixelAt(at), 0xff0000u) << int(c.fill.from) << " " << at.x << " " << at.y;
        for (const Point at : c.hidden) EXPECT_EQ(PixelAt(at), 0u) << int(c.fill.from) << " " << at.x << " " << at.y;
    }
}

TEST_F(PainterTest, MasksShowOrHideWhatIsInside) {
    const Ref<Image> inside = AddImage({0, 300}, {400, 200}), outside = AddImage({0, 0}, {400, 200});
    for (const auto& image : {inside, outside}) image->fields.color = Rgb(0x0000ff);
    inside->fields.mask = MaskUse::Inside;
    outside->fields.mask = MaskUse::Outside;
    for (const float x : {-100.f, -60.f}) {  // they overlap
        const Ref<Node> mask = Node::Make("mask", scene, {x, 150});
        mask->SetSize({100, 600});
        mask->Add<Mask>();
    }
    Draw();
    for (const auto& [at, color] :
         {std::pair{Point{-80, 300}, 0x0000ffu}, {{100, 300}, 0u}, {{-80, 0}, 0u}, {{100, 0}, 0x0000ffu}}) {
        EXPECT_EQ(PixelAt(at), color) << at.x << " " << at.y;
    }
}

TEST_F(PainterTest, SteadyFramesDoNotAllocate) {
    std::filesystem::create_directory_symlink(Os::ProgramFolder() + "/assets/fonts",
                                              ProgramFolders().assets + "/fonts");
    for (int i = 0; i < 10; i++) {
        const Ref<Node> node = AddImage({float(i * 50 - 250), 0}, {200, 200}, "red")->node;
        node->SetAlpha(i % 2 ? 0.5f : 1);
        node->Add<Clipping>();
        const Ref<Text> text = node->Add<Text>();
        text->SetText("a label of more than one line");
        text->fields.lines = 2;
    }
    Draw();
    RunFrames(2);
    const size_t before = Allocations();
    RunFrames(3);
    EXPECT_EQ(Allocations(), before);
}

TEST_F(PainterTest, ACameraMayFillAPartOfTheScreen) {
    AddImage({0, 0}, {4000, 4000})->fields.color = Rgb(0x0000ff);
    scene->Add<Camera>()->viewport = {0.5f, 0, 0.5f, 1};
    Draw();
    EXPECT_EQ(PixelAt({-100, 0}), 0u);
    EXPECT_EQ(PixelAt({100, 0}), 0x0000ffu);
}

TEST_F(PainterTest, CodeCanMakePictures) {
    AddImage({0, 0}, {100, 100}, Picture::Make({4, 4, std::vector<uint8_t>(64, 255)}));
    Draw();
    EXPECT_EQ(PixelAt({0, 0}), 0xffffffu);
}

TEST_F(PainterTest, AnAtlasPageKeepsItsPicturesWhenItGrows) {
    pictures.Add("blue", 300, 200, 0x0000ff);
    pictures.Use();
    TextureAtlas atlas({"test", 512, 512});
    const Picture green = Picture("green").PlaceOn(atlas, 1);
    AddImage({-300, 0}, {100, 50}, green);
    Draw();
    const size_t small = TextureAtlas::TextureBytes();
    const Picture blue = Picture("blue").PlaceOn(atlas, 0.5f);
    AddImage({300, 0}, {300, 200}, blue);
    atlas.HoldBack(0);
    Draw();
    EXPECT_EQ(PixelAt({300, 0}), 0u);
    atlas.ApplyTexture(0);
    Draw();
    EXPECT_GT(TextureAtlas::TextureBytes(), small);
    EXPECT_EQ(PixelAt({-300, 0}), 0x00ff00u);
    EXPECT_EQ(PixelAt({300, 0}), 0x0000ffu);
    EXPECT_EQ(Painter::LastFrame().calls, 1);

    for (const Picture& picture : {green, blue}) picture.LeaveAtlas();
    atlas.Reset(true);
    Draw();
    EXPECT_EQ(PixelAt({300, 0}), 0x0000ffu);  // from its own file
}

TEST_F(PainterTest, QuadsShareACallUnlessSomethingLiesBetweenThem) {
    for (const float x : {-300.f, 300.f}) {
        AddImage({x, 0}, {200, 100}, "green");
        AddImage({x, 0}, {50, 50})->fields.color = Rgb(0x0000ff);
    }
    Draw();
    EXPECT_EQ(Painter::LastFrame().calls, 2);
    AddImage({330, 0}, {60, 30}, "green");
    Draw();
    EXPECT_EQ(Painter::LastFrame().calls, 3);
    EXPECT_EQ(PixelAt({-300, 0}), 0x0000ffu);
    EXPECT_EQ(PixelAt({290, 0}), 0x0000ffu);
    EXPECT_EQ(PixelAt({310, 0}), 0x00ff00u);
}

TEST_F(PainterTest, AGrowingPageCountsAgainstTheFramesUploads) {
    TextureAtlas one({.width = 2048, .height = 2048}), other({.width = 2048, .height = 2048});
    std::vector<Picture> placed;
    for (TextureAtlas* atlas : {&one, &other}) {
        atlas->InsertArea(1000, 1000);
        placed.push_back(Picture("green").PlaceOn(*atlas, 1));
    }
    RunFrames(1);
    for (const Picture& picture : placed) picture.Decode();
    RunFrames(1);
    EXPECT_NE(placed[0].IsLoaded(), placed[1].IsLoaded());
    RunFrames(1);
    for (const Picture& picture : placed) {
        EXPECT_TRUE(picture.IsLoaded());
        picture.LeaveAtlas();
    }
}

TEST_F(PainterTest, SoftHoldsGiveWayWhileMemoryIsScarce) {
    for (const char* key : {"firm", "soft"}) pictures.Add(key, 600, 8, 0xff0000);
    pictures.Use();
    const PictureHold firm("firm"), soft("soft", PictureHold::Soft);
    RunFrames(1);
    for (const PictureHold* hold : {&firm, &soft}) hold->Get().Decode();
    RunFrames(1);
    EXPECT_TRUE(soft.Get().IsLoaded());
    Pictures::SetDetail(0.001f);  // the budget shrinks with it
    RunFrames(1);
    EXPECT_TRUE(firm.Get().IsLoaded());
    EXPECT_FALSE(soft.Get().IsLoaded());
    Pictures::SetDetail(1);
    RunFrames(1);
    Draw();
    EXPECT_TRUE(soft.Get().IsLoaded());
}

TEST_F(PainterTest, UnloadingSparesWhatIsDrawnOrHeld) {
    for (const char* key : {"drawn", "held", "left"}) pictures.Add(key, 600, 8, 0xff0000);
    pictures.Use();
    AddImage({0, 0}, {100, 100}, "drawn");
    const Ref<Image> left = AddImage({0, 0}, {100, 100}, "left");
    Draw();
    PictureHold hold("held");
    hold.Get().Prepare();
    Draw();
    left->node->Destroy();
    Pictures::UnloadLarge();
    for (int i = 0; i < 3; i++) {
        RunFrames(1);
        EXPECT_TRUE(Picture("drawn").IsLoaded() && Picture("held").IsLoaded());
    }
    EXPECT_FALSE(Picture("left").IsLoaded());
    hold = {};
    RunFrames(3);
    EXPECT_TRUE(Picture("held").IsLoaded()) << "it may only be blinking";
    RunFrames(90);
    EXPECT_FALSE(Picture("held").IsLoaded());
}

TEST_F(PainterTest, UnloadingSparesSmallPicturesUnlessTheyFillManyPages) {
    ASSERT_TRUE(renderer->Restart());  // without the pictures of earlier tests
    constexpr int PerPage = 9;
    const auto key = [](int i) { return "small" + std::to_string(i); };
    for (int i = 0; i < 4 * PerPage; i++) pictures.Add(key(i), 256, 256, 0x0000ff);
    pictures.Use();
    AddImage({0, 0}, {100, 100}, "green");
    Draw();
    for (const int pages : {3, 4}) {
        for (int i = 0; i < pages * PerPage - 1; i++) Picture(key(i)).Prepare();
        Draw();
        EXPECT_TRUE(Picture(key(0)).IsLoaded());
        Pictures::UnloadLarge();
        RunFrames(3);
        EXPECT_EQ(Picture(key(0)).IsLoaded(), pages == 3);
        EXPECT_TRUE(Picture("green").IsLoaded()) << "it is drawn";
    }
}

TEST_F(PainterTest, APageOfLargePicturesIsUnloadedAndComesBack) {
    TextureAtlas atlas({.width = 256, .height = 256, .mipmaps = false});
    const Picture green = Picture("green").PlaceOn(atlas, 1);
    const Ref<Node> node = AddImage({0, 0}, {100, 50}, green)->node;
    Draw();
    const size_t loaded = TextureAtlas::TextureBytes();
    node->SetOn(false);
    Pictures::UnloadLarge();
    RunFrames(3);
    EXPECT_LT(TextureAtlas::TextureBytes(), loaded);
    node->SetOn(true);
    Draw();
    EXPECT_EQ(PixelAt({0, 0}), 0x00ff00u);
    green.LeaveAtlas();
}

TEST_F(PainterTest, APageBesideTheScreenLoadsNothing) {
    const Ref<Node> page = Node::Make("page", scene, {1080, 0});
    page->SetSize({1080, 1920});
    page->clips = true;
    AddImage({0, 0}, {1440, 1920}, "green")->node->SetParent(page, Keep::Local);
    Draw();
    EXPECT_FALSE(Picture("green").IsLoaded());
    page->SetX(1000);
    Draw();
    EXPECT_TRUE(Picture("green").IsLoaded());
}

}  // namespace
