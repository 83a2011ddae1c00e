#include "engine/clips/skins.h"

#include "engine/assets/template.h"
#include "engine/clips/clip_player.h"
#include "engine/graphics/image.h"
#include "support/baked_assets.h"
#include "support/scene_test.h"

namespace {

class SkinsTest : public SceneTest {
protected:
    std::string PictureOf(const char* path) {
        const Ref<Node> part = girl->Find(path);
        return part->IsOn() ? part->Get<Image>()->fields.picture.Key() : "hidden";
    }
    BakedAssets assets;
    Ref<Node> girl = Template::Find("rig/girl")->Copy(scene);
    Ref<Skins> skins = girl->Get<Skins>();
    Ref<Clips> clips = girl->Get<Clips>();
};

TEST_F(SkinsTest, DressTheirFigure) {
    const char *hat = "Torso/Head/Hat", *arm = "Torso/ArmL/Lower/Picture", *leg = "LegR";
    EXPECT_EQ(PictureOf(hat), "hidden");
    EXPECT_TRUE(skins->Wear("o05"));
    EXPECT_EQ(PictureOf(hat), "girl/o05-hat");
    EXPECT_EQ(PictureOf(arm), "girl/o05-arm-lower");
    EXPECT_FALSE(skins->Wear("o99"));
    girl = girl->Copy(scene);  // the copy keeps the skin but is independent
    EXPECT_TRUE(girl->Get<Skins>()->Wear("o01"));
    EXPECT_EQ(PictureOf(hat), "hidden");
    EXPECT_EQ(PictureOf(arm), "girl/arm-lower");  // bare
    EXPECT_EQ(PictureOf(leg), "girl/o01-leg");
    EXPECT_EQ(skins->fields.skin, "o05");
}

TEST_F(SkinsTest, AFigureReturnsToItsRestPoseBeforeTheNextClip) {
    std::string trace;
    clips->ended.Add([&](const std::string& name) { trace += name + " "; });
    clips->Play("girl_base_cheer03");  // arms up, for as long as it isn't stopped
    RunFrames(26);
    EXPECT_EQ(trace, "girl_base_cheer03 ");
    EXPECT_EQ(PictureOf("Torso/Head/Face"), "girl/face-laugh");
    clips->Play("girl_base_standupt01", {.loop = false});
    EXPECT_EQ(girl->Find("LegL")->Rotation(), 2);
    EXPECT_EQ(girl->Find("Torso/ArmL")->Rotation(), -50);
    EXPECT_EQ(PictureOf("Torso/Head/Face"), "girl/face-neutral");
    RunFrames(90);
    EXPECT_EQ(trace, "girl_base_cheer03 girl_base_standupt01 ");
}

}  // namespace
