#include "assets/dynamic_image.h"
#include "assets/webp_image.h"
#include "core/platform_facts.h"
#include "engine/graphics/texture_atlas.h"
#include "support/expect_log.h"
#include "support/pictures.h"
#include "support/scene_test.h"

namespace {

class Atlases : public SceneTest {
protected:
    Atlases() {
        FreeSingletons();
        for (const char* key : {"A/tea", "B/tea", "A/cake"}) pictures.Add(key, 100, 60, 0xff0000);
        pictures.Add("A/wall", 1600, 20, 0xff0000);
        pictures.Use();
    }
    ~Atlases() override {
        FreeSingletons();
        Platform() = {};
    }
    template <class T>
    Ref<T> MakeInactive(const Picture& picture = {}) {
        const Ref<Node> node = Node::Make("image", scene);
        node->SetOn(false);
        node->Add<Image>()->fields.picture = picture;
        return node->Add<T>();
    }
    static const Picture& Shown(const Ref<Component>& beside) { return beside->node->Get<Image>()->fields.picture; }
    static int Count(DynamicAtlas& atlas, const char* key) {
        return atlas.Find(key) ? atlas.Find(key)->ReferenceCount : 0;
    }
    static DynamicAtlasMgr& Manager() { return DynamicAtlasMgr::Instance(); }
    TestPictures pictures;
};

TEST_F(Atlases, CountPlacementsByWholeKeyAndReuseTheirPlaces) {
    DynamicAtlas& atlas = Manager().PropsAtlas();
    const auto ignore = [](const std::string&, SaveTextureData&) {};
    atlas.GetTexture("A/tea.bytes");
    atlas.GetTexture("A/tea");  // without a callback it takes no reference
    atlas.GetTexture("A/tea", ignore);
    atlas.GetTexture("B/tea");
    EXPECT_EQ(Count(atlas, "A/tea"), 2);
    const Box first = atlas.Find("A/tea")->Rect;
    EXPECT_NE(atlas.Find("B/tea")->Rect, first);
    for (int i = 0; i < 2; i++) atlas.RemoveTexture("A/tea", true);
    atlas.GetTexture("A/cake");
    EXPECT_EQ(atlas.Find("A/cake")->Rect, first);
    atlas.RemoveTexture("A/cake", false);
    atlas.GetTexture("A/tea");
    EXPECT_NE(atlas.Find("A/tea")->Rect, first);
}

TEST_F(Atlases, RefuseWhatIsLargerThanAPage) {
    DynamicAtlas& atlas = Manager().PropsAtlas();
    EXPECT_FALSE(atlas.TryGetSingleSprite("A/wall"));
    EXPECT_TRUE(Logged("To Large Texture for atlas") && Logged("No Area") && Logged("TextureToSprite Fail: A/wall"));
    EXPECT_EQ(atlas.Pages().PageCount(), 1u);
}

TEST_F(Atlases, AreHalfAsLargeOnLowEndDevices) {
    Platform().memory = 1024;
    DynamicAtlas& atlas = Manager().GetDynamicAtlasByType(DynamicAtlasType::None);
    EXPECT_EQ(atlas.Pages().PageName(0), "CommonAtlasLow-768*512-0");
    EXPECT_EQ(atlas.TryGetSingleSprite("A/tea").GetSize(), (Size{100, 60}));
    EXPECT_EQ(atlas.Find("A/tea")->Rect.width, 50);
}

TEST_F(Atlases, HoldUploadsBackUntilAskedOrForAFrame) {
    Manager().RoomAtlas().SetTexture("A/wall");
    Manager().StartDelayApple();
    Manager().ViewAtlas().GetTexture("A/tea");
    EXPECT_TRUE(Manager().ViewAtlas().Pages().IsHeldBack(0));
    RunFrames(1);
    EXPECT_FALSE(Manager().ViewAtlas().Pages().IsHeldBack(0));
    EXPECT_TRUE(Manager().RoomAtlas().Pages().IsHeldBack(0));
    Manager().ApplyRoomAtlas();
    EXPECT_FALSE(Manager().RoomAtlas().Pages().IsHeldBack(0));
}

TEST_F(Atlases, ImagesGiveTheirPicturesBackByPolicy) {
    using enum TextureReleaseType;
    DynamicAtlas& atlas = Manager().ViewAtlas();
    for (const auto& [policy, inactive, destroyed] : {std::tuple{None, 0, 0}, {Destroy, 1, 0}, {NoRelease, 2, 2}}) {
        const Ref<DynamicWebpImage> image = MakeInactive<DynamicWebpImage>("A/tea");
        image->fields.release = policy;
        for (int i = 0; i < 2; i++) {
            image->node->SetOn(true);
            RunFrames(1);
            EXPECT_TRUE(Shown(image).Slot());
            image->node->SetOn(false);
            EXPECT_EQ(Count(atlas, "A/tea"), inactive);
        }
        image->node->Destroy();
        RunFrames(1);
        EXPECT_EQ(Count(atlas, "A/tea"), destroyed);
    }
}

TEST_F(Atlases, ASwitchImageHoldsEachPictureOnce) {
    const Ref<DynamicWebpImage> image = MakeInactive<DynamicWebpImage>();
    image->fields.pictures = {"A/tea", "A/cake"};
    image->node->SetOn(true);
    for (int index : {1, 0, 1, 2}) image->SetSprite(index);
    EXPECT_EQ(Shown(image).Key(), "A/cake");
    EXPECT_EQ(Count(Manager().ViewAtlas(), "A/cake"), 1);
    image->RemoveImage();
    EXPECT_EQ(Count(Manager().ViewAtlas(), "A/tea") + Count(Manager().ViewAtlas(), "A/cake"), 0);
}

TEST_F(Atlases, NamedPicturesReleaseTheOldOne) {
    DynamicAtlas& atlas = Manager().CommonAtlas();
    const Ref<DynamicStringImage> image = MakeInactive<DynamicStringImage>();
    image->SetSpriteByName("tea", "A");
    image->SetSpriteByName("cake", "A", false, false);
    image->SetSpriteByName("tea", "B");
    EXPECT_TRUE(atlas.Find("A/tea") && !atlas.Find("A/cake"));
    {
        DynamicImageSprite bound("cake", "A", atlas, image->node->Get<Image>());
        bound.UpdateSprite("tea");
        EXPECT_FALSE(atlas.Find("A/cake"));
        bound.UpdateSprite("cake");
        bound.Dispose();
        EXPECT_FALSE(atlas.Find("A/cake") || Shown(image));
        bound.SetSprite();
        EXPECT_EQ(Shown(image).Key(), "A/cake");
    }
    EXPECT_TRUE(atlas.Find("A/tea") && !atlas.Find("A/cake"));
}

TEST_F(Atlases, ADynamicImageUsesTheUnnamedAtlasOfItsSize) {
    const Ref<DynamicImage> image = MakeInactive<DynamicImage>();
    for (int i = 0; i < 2; i++) image->SetImage("A/tea");
    DynamicAtlas& atlas = Manager().GetDynamicAtlas(DynamicAtlasGroup::Size_1024);
    EXPECT_EQ(Count(atlas, "A/tea"), 1);
    EXPECT_TRUE(Shown(image).Slot());
    image->RemoveImage(true);
    EXPECT_EQ(Count(atlas, "A/tea"), 0);
}

TEST_F(Atlases, RoomPiecesAskAgainAfterTheAtlasWasCleared) {
    const Ref<DynamicRoomRenderer> piece = MakeInactive<DynamicRoomRenderer>("A/wall");
    piece->node->SetOn(true);
    RunFrames(1);
    Manager().ResetRoomAtlas();
    piece->ClearSprite();
    EXPECT_FALSE(Shown(piece));
    piece->node->SetOn(false);
    piece->node->SetOn(true);
    EXPECT_EQ(Shown(piece), Manager().RoomAtlas().Find("A/wall")->Sprite);
}

TEST_F(Atlases, ThePoolCountsHoldersAndPins) {
    WebpTexturesPool& pool = WebpTexturesPool::Instance();
    const Ref<WebpImage> image = MakeInactive<WebpImage>("A/wall");
    image->node->SetOn(true);
    pool.GetTexture("A/wall", true);
    image->node->SetOn(false);
    EXPECT_TRUE(pool.ReleaseTexture("A/wall"));
    EXPECT_FALSE(pool.ReleaseTexture("A/wall"));
    EXPECT_TRUE(Logged("ReleaseTexture fail: A/wall"));
    pool.GetTexture("A/tea", false);
    EXPECT_FALSE(pool.ReleaseTexture("A/tea"));
}

TEST_F(Atlases, ComponentsGiveTheirImageABorderAndAPivot) {
    const Ref<DynamicWebpImage> dynamic = MakeInactive<DynamicWebpImage>("A/tea");
    const Insets border = {1, 2, 3, 4};
    dynamic->fields.border = border;
    dynamic->fields.pivot = Point{0, 1};
    dynamic->node->SetOn(true);
    EXPECT_EQ(dynamic->node->Get<Image>()->border, border);
    EXPECT_EQ(dynamic->node->GetPlacement().pivot, (Point{0, 1}));
    dynamic->EditorSetSprite();
    EXPECT_EQ(Shown(dynamic), Picture("A/tea"));  // outside the atlas

    const Ref<WebpImage> large = MakeInactive<WebpImage>();
    large->fields.TextureFile = "A/wall.bytes";
    large->node->SetOn(true);
    RunFrames(1);
    EXPECT_EQ(Shown(large), Picture("A/wall"));
}

}  // namespace
