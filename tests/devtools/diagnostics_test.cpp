#include <sstream>

#include "devtools/install.h"
#include "engine/assets/assets.h"
#include "engine/graphics/image.h"
#include "engine/graphics/painter.h"
#include "engine/graphics/renderer.h"
#include "engine/io/files.h"
#include "engine/platform/settings.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "engine/ui/button.h"
#include "engine/ui/text_input.h"
#include "foundation/remote_config/fire_base_helper.h"
#include "support/baked_assets.h"
#include "support/player_test.h"
#include "support/scene_test.h"
#include "ui/popups/base_view.h"

namespace {

class Diagnostics : public PlayerTest {
protected:
    Diagnostics() { StoredSettings() = {}; }
    ~Diagnostics() override {
        World::Reset();
        StoredSettings() = {};
    }
    const BakedAssets assets;
};

TEST_F(Diagnostics, TypedRemoteValuesGoToTheStoredSettingsOnly) {
    const Ref<Node> view = Assets::Make("PopView/TestViewRemote", World::Scene());
    view->Get<BaseView>()->StartInit();
    const int64_t lives = FireBaseHelper::Instance().GetIntValue(RemoteVideoAdsKey::FreeLives);
    view->FindBelow(RemoteVideoAdsKey::FreeLives)->Get<TextInput>()->onEndEdit("77");
    view->FindBelow(RemoteInterstitialKey::Levels)->Get<TextInput>()->onEndEdit("7");
    EXPECT_EQ(StoredSettings().Int(RemoteVideoAdsKey::FreeLives), 77);
    EXPECT_EQ(StoredSettings().Text(RemoteInterstitialKey::Levels), "7");
    EXPECT_EQ(FireBaseHelper::Instance().GetIntValue(RemoteVideoAdsKey::FreeLives), lives);

    StoredSettings().Set("EditorName", "Anne");
    view->Find("Clear")->Get<Button>()->onClick();
    EXPECT_FALSE(StoredSettings().Has(RemoteVideoAdsKey::FreeLives));
    EXPECT_TRUE(StoredSettings().Has("EditorName"));
}

TEST_F(Diagnostics, MaskListsSwitchTheirSpritesAndSkipMissingOnes) {
    const Ref<Node> root = Node::Make("Masks", World::Scene());
    const Ref<Sprite> in = Node::Make("In", root)->Add<Sprite>(), out = Node::Make("Out", root)->Add<Sprite>();
    const ComponentClass& type = *FindClass("MaskInterTest");
    const Value lists = ParseJson(
        R"({"ObjectPathStrsToIn": ["Gone", "In"], "ObjectPathStrsToOut": ["Out"], "ObjectPathStrsToNone": ["In"]})");
    ASSERT_EQ(type.read(lists, *root->Add(type)), "");
    CallOperation(*root, "ReplayTurnToInside");
    CallOperation(*root, "ReplayTurnToOutside");
    EXPECT_EQ(in->fields.mask, MaskUse::Inside);
    CallOperation(*root, "ReplayTurnToNone");
    EXPECT_EQ(in->fields.mask, MaskUse::None);
    EXPECT_EQ(out->fields.mask, MaskUse::Outside);
}

TEST_F(Diagnostics, TheMemoryLogGetsALineEveryTwoSeconds) {
    Cache.IsWithTools = true;
    const std::string ballast(1'000'000, ' ');  // so that the figures don't depend on earlier tests
    StartMemoryLog();
    for (int i = 0; i < 100; i++) World::RunFrame(0.05);
    std::istringstream log(ReadFile(ProgramFolders().persistent + "/memory_log.txt").value_or(""));
    std::string line;
    std::getline(log, line);
    EXPECT_EQ(line, "Time,Reserved,Allocated,Unused,HeapSize,GPU,GraphicsDriver");
    int count = 0;
    for (; std::getline(log, line); count++) {
        float time = 0;
        size_t reserved = 0, allocated = 0;
        EXPECT_EQ(std::sscanf(line.c_str(), "%f,%zu,%zu,", &time, &reserved, &allocated), 3) << line;
        EXPECT_GT(reserved, 1'000'000u);
        EXPECT_GT(allocated, 1'000'000u);
    }
    EXPECT_EQ(count, 3);
}

TEST_F(Diagnostics, TheScreenshotButtonSavesThePictureThatItNames) {
    const auto renderer = Renderer::Open({"", 108, 192, false});
    ASSERT_TRUE(renderer);
    const Size before = World::ScreenPixels();
    World::SetScreenPixels({108, 192});
    Painter::SetRenderer(renderer.get());
    const Ref<Node> view = Assets::Make("PopView/DiagnosticsView", World::Scene())->Find("Screenshot");
    view->Find("Take")->Get<Button>()->Click();
    World::RunFrame(0.01);
    const std::string text = view->Find("Path")->Get<Text>()->Words(), file = text.substr(text.find('/'));
    EXPECT_TRUE(ReadFile(file).value_or("").starts_with("\x89PNG")) << text;
    Painter::SetRenderer(nullptr);
    World::SetScreenPixels(before);
}

TEST_F(Diagnostics, ASimulatedScreenIsStored) {
    Assets::Make("ui/SceneBase", World::Scene());
    const Ref<Node> panel = Assets::Make("Tools/Resolution", World::Scene());
    World::RunFrame(0.01);
    const Size screen = World::ScreenPixels();
    panel->Find("Tablet")->Get<Button>()->onClick();
    const float height = screen.width / 0.75f / screen.height;
    EXPECT_FLOAT_EQ(StoredSettings().Float("RectHeigth"), height);
    EXPECT_FLOAT_EQ(StoredSettings().Float("RectY"), (1 - height) / 2);
    EXPECT_FLOAT_EQ(StoredSettings().Float("MatchWidthOrHeight"), 1);
    EXPECT_FLOAT_EQ(StoredSettings().Float("OffSetWidth"), 1440);
    panel->Find("OriResolution")->Get<Button>()->onClick();
    EXPECT_FLOAT_EQ(StoredSettings().Float("RectHeigth"), 1);
}

}  // namespace
