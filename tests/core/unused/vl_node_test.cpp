#include "core/unused/vl_node.h"

#include "core/unused/vl_scene.h"
#include "engine/io/thread_pool.h"
#include "engine/scene/world.h"
#include "support/expect_log.h"
#include "support/pictures.h"
#include "support/touch_test.h"

namespace {

class CodeScenes : public TouchTest {
protected:
    ~CodeScenes() override { FreeSingletons(); }
};

TEST_F(CodeScenes, SpritesComeFromTheFoldersThatWereAdded) {
    TestPictures pictures;
    pictures.Add("Tea/cup", 40, 20, 0);
    pictures.Add("Teapots/cup", 80, 60, 0);
    pictures.Use();
    for (const char* folder : {"Teapots", "Tea", "Teapots"})
        VLSpriteAtlasCache::Instance().AddSpriteAtlasWithFile(folder);
    const Ref<VLSprite> sprite = VLSprite::CreateWithAtlasName("cup");
    EXPECT_EQ(sprite->node->Name(), "VLSprite");
    sprite->SetAtlasName("saucer");
    EXPECT_TRUE(Logged("SpriteAtlas saucer isn't found"));
    EXPECT_EQ(sprite->contentSize, (Size{40, 20}));
}

TEST_F(CodeScenes, NodesAndLabelsAreCreatedInTheScene) {
    const Ref<VLNode> group = VLNode::Create();
    const Ref<VLTextMesh> label = VLTextMesh::CreateWithSystemFont("Tea", "Ja", 30, "Title");
    EXPECT_TRUE(World::Scene()->Find("VLNode") && World::Scene()->Find("Title"));
    EXPECT_EQ(label->TextMesh()->Words(), "Tea");
    group->node->SetOn(false);
    EXPECT_TRUE(group->IsHidden());
    EXPECT_FALSE(label->IsHidden());
}

struct Scene : VLSceneBase {
    void AwakeWithData(const std::any& data) override {
        heard = data.has_value() ? std::any_cast<const char*>(data) : "-";
    }
    bool OnTouchBegan(const VLTouch& touch) override { return touch.id == 1; }
    void OnTouchMoved(const VLTouch& touch) override { heard += " moved " + std::to_string(touch.id); }
    void OnTouchEnded(const VLTouch& touch) override { heard += " ended " + std::to_string(touch.id); }
    std::string heard;
};

TEST_F(CodeScenes, GetTheirDataOnceAndOnlyTheTouchesThatTheyTook) {
    VLSceneManager::LoadScene("Nowhere", "tea");
    const Ref<Scene> first = scene->Add<Scene>();
    EXPECT_EQ(Node::Make("second", scene)->Add<Scene>()->heard, "-");
    SetMultiTouch(true);
    for (int finger : {0, 1}) Press({}, finger);
    for (int finger : {0, 1}) MoveTo({50, 0}, finger);
    for (int finger : {0, 1}) Release({50, 0}, finger);
    EXPECT_EQ(first->heard, "tea moved 1 ended 1");
    FinishBackground();
    EXPECT_TRUE(Logged("Nowhere"));
}

}  // namespace
