/*
 * Adds button, toggle, breathing, pinch and shadow components to one box, drives them with
 * simulated touches and a set number of frames, and compares scale, position, click count or
 * vertex alpha with expected numbers. The tests share a fixture whose box and click counter start
 * anew for each test. Effects are mostly looked up by class name, so these checks also need the
 * classes to be registered. Scale and position are read between steps, so the frame counts are
 * part of what is tested.
 */
#include "engine/clips/clip_player.h"
#include "engine/graphics/image.h"
#include "engine/graphics/picture_cache.h"
#include "engine/graphics/renderer.h"
#include "engine/scene/registered.h"
#include "engine/ui/button.h"
#include "engine/ui/toggle.h"
#include "support/baked_assets.h"
#include "support/touch_test.h"
#include "ui/widgets/breathing_effect.h"
#include "ui/widgets/button_effects.h"

namespace {

class PressEffects : public TouchTest {
protected:
    // Puts a Button and the named effect on the same node and counts clicks in the fixture. The
    // name must belong to a registered class, since the result of FindClass is dereferenced at
    // once.
    Ref<Button> MakeButton(const char* effect) {
        const Ref<Button> button = node->Add<Button>();
        button->onClick.Add([this] { clicks++; });
        node->Add(*FindClass(effect));
        return button;
    }
    Ref<Node> node = MakeBox("button", scene, {}, {200, 200});
    int clicks = 0;
};

TEST_F(PressEffects, ButtonHelperTakesNoTapWhileItSpringsBack) {
    const Ref<Button> button = MakeButton("ButtonHelper");
    Press({});
    EXPECT_EQ(node->Scale().x, 0.9f);
    Release({});
    // This tap falls in the spring back, so the count stays at the 1 that the press and release
    // before it made.
    Tap({});
    EXPECT_EQ(clicks, 1);
    RunFrames(3);
    EXPECT_EQ(node->Scale().x, 1);
    Tap({});
    EXPECT_EQ(clicks, 2);
    // Lets the second tap's spring back end first, so that a scale of 1 below can only mean that
    // the disabled button ignored the press.
    RunFrames(4);
    button->interactable = false;
    Press({});
    EXPECT_EQ(node->Scale().x, 1);
}

TEST_F(PressEffects, ATapIsAnnouncedForTheClickSound) {
    int announced = 0;
    Control::anyPressed.Add({node.Get(), [&] { announced++; }});
    MakeButton("ButtonSimpleScale");
    Tap({});
    EXPECT_EQ(announced, 1);
}

TEST_F(PressEffects, APulseStopsUnderTheFinger) {
    const BakedAssets baked;
    const Ref<Clips> clips = node->Add<Clips>();
    clips->fields.play = "pulse";
    clips->Play();
    MakeButton("ButtonAnimatorScale");
    RunFrames(5);
    Press({});
    RunFrames(3);
    // Exactly 0.9 after three more frames shows that the running clip no longer writes the scale.
    EXPECT_EQ(node->Scale().x, 0.9f);
    Release({});
    RunFrames(10);
    // Neither the pressed size nor the resting size is above 1, so the clip must be moving the
    // node again.
    EXPECT_GT(node->Scale().x, 1);
}

TEST_F(PressEffects, AButtonSinksAndComesBack) {
    MakeButton("ButtonSimpleDown");
    Press({});
    RunFrames(3);
    EXPECT_EQ(node->Position().y, -33);
    Release({});
    RunFrames(3);
    EXPECT_EQ(node->Position().y, 0);
}

TEST_F(PressEffects, OnlyAToggleThatIsOffShrinks) {
    node->Add<Toggle>();
    node->Add(*FindClass("ToggleSimpleScale"));
    // The first press finds the toggle off and shrinks it to 0.8. Its release turns the toggle on,
    // so the second press leaves the scale at 1.
    for (float scale : {0.8f, 1.f}) {
        Press({});
        EXPECT_EQ(node->Scale().x, scale);
        Release({});
    }
}

TEST_F(PressEffects, BreathingWaitsToBeStarted) {
    // The node is off while the fields are set, so the effect first becomes active with
    // AutoShowBreath already false.
    node->SetOn(false);
    const Ref<BreathingEffect> breath = node->Add<BreathingEffect>();
    breath->fields = {.DefaultX = 2, .AutoShowBreath = false};
    node->SetOn(true);
    RunFrames(30);
    EXPECT_EQ(node->Scale(), (Point{1, 1}));
    breath->StartBreathEffect();
    RunFrames(30);
    EXPECT_NEAR(node->Scale().x, 2.1, 0.01);
    breath->StopBreathEffect();
    RunFrames(5);
    // Stopping returns x to DefaultX, not to the 1 it had before the start.
    EXPECT_EQ(node->Scale(), (Point{2, 1}));
}

TEST_F(PressEffects, APinchScalesWithinLimits) {
    SetMultiTouch(true);
    node->Add(*FindClass("TouchScale"));
    Press({0, 0}, 0);
    Press({100, 0}, 1);
    // The first finger rests at 0, so x is the distance between the two. The step to 102 is too
    // small to count, 130 adds 30/100, 160 is held at the limit of 1.3, and 140 takes 20/100 off
    // that limit.
    for (const auto& [x, scale] : {std::pair{102.f, 1.f}, {130, 1.3f}, {160, 1.3f}, {140, 1.1f}}) {
        MoveTo({x, 0}, 1);
        EXPECT_NEAR(node->Scale().x, scale, 1e-3) << x;
    }
}

TEST_F(PressEffects, AShadowFadesWithItsGroup) {
    const std::unique_ptr<Renderer> renderer = Renderer::Open({"", 108, 192, false});  // plain colours need a texture
    ASSERT_TRUE(renderer);
    const Ref<Drawable> shadow = static_cast<Drawable*>(node->Add(*FindClass("MyShadow")).Get());
    node->Add<Image>()->fields.color = Rgb(0xff0000);
    // Draws into a fresh list and returns the alpha byte of the first vertex, or -1 if nothing was
    // drawn.
    const auto alpha = [&] {
        DrawList list;
        list.Begin({1080, 1920});
        shadow->Draw(list, TransformMatrix({500, 500}));
        return list.Vertices().empty() ? -1 : int(reinterpret_cast<const uint8_t*>(&list.Vertices()[0].color)[3]);
    };
    // Only the request for the picture matters here; Finish then completes it, and the next draw
    // can be measured.
    alpha();
    PictureCache::Get().Finish(*renderer);
    EXPECT_NEAR(alpha(), 128, 1);
    scene->SetAlpha(0.5f);
    // Half the group alpha gives 51 and not 64, so the shadow fades faster than its group.
    EXPECT_NEAR(alpha(), 51, 1);
}

}  // namespace
