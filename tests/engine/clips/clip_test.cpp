#include "engine/clips/clip_player.h"
#include "engine/clips/skins.h"
#include "engine/clips/tween.h"
#include "engine/graphics/image.h"
#include "engine/scene/operation.h"
#include "engine/time/clocks.h"
#include "support/expect_log.h"
#include "support/scene_test.h"
#include "support/temp_folder.h"

namespace {

std::string Trace;

struct Gong : Component {
    std::function<void()> act;
    void Ring(const std::string& text) {
        Trace += text + " ";
        if (act) act();
    }
};
const Operation<Gong> Ring("Ring", &Gong::Ring);

class ClipTest : public SceneTest {
protected:
    ClipTest() {
        ProgramFolders().assets = folder / "assets";
        Trace.clear();
    }
    // Clips are cached for the whole process, so each test uses its own names.
    Clip* MakeClip(const std::string& name, const std::string& text) {
        WriteFile(folder / ("assets/views/clips/" + name + ".json"), text);
        return Clip::Find(name);
    }
    void RunQuarters(int count) {
        GameTime().scale = 5;
        RunFrames(count, 0.05);
    }
    TempFolder folder;
    Ref<Node> node = Node::Make("node", scene);
    Ref<Gong> gong = node->Add<Gong>();
    Ref<Clips> clips = node->Add<Clips>();
};

TEST_F(ClipTest, MovesThingsFromWhereTheyStand) {
    const Ref<Node> arm = Node::Make("Arm", node, {50, 0});
    arm->SetRotation(10);
    arm->SetScale({-1, 2});
    const Ref<Image> image = arm->Add<Image>();
    clips->Add("wave", MakeClip("wave", R"({ "length": 1, "tracks": [
        { "node": "Arm", "what": "turn", "keys": [[0, 0], [1, 40]] },
        { "node": "Arm", "what": "x", "keys": [[0, 20], [0.5, 20], [1, 60, "in"]] },
        { "node": "Arm", "what": "scale", "keys": [[0, 1], [1, [2, 3]]] },
        { "node": "Arm", "what": "fill", "keys": [[0.5, 0], [1, 1]] },
        { "node": "Arm", "what": "color", "keys": [[0, "#000000"], [1, "#ffffff00"]] },
        { "node": "Missing", "what": "x", "keys": [[0, 0]] } ] })"));
    clips->Play("wave");
    EXPECT_EQ(arm->At(), Point(70, 0));  // the first frame is applied at once
    RunQuarters(3);
    EXPECT_FLOAT_EQ(arm->Rotation(), 40);
    EXPECT_EQ(arm->At(), Point(80, 0));
    EXPECT_EQ(arm->Scale(), Point(-1.75, 5));
    EXPECT_EQ(image->fields.fill.amount, 0.5);
    EXPECT_EQ(image->fields.color, Color(0.75, 0.75, 0.75, 0.25));
    RunQuarters(2);
    EXPECT_FALSE(clips->IsPlaying());
    EXPECT_EQ(arm->At(), Point(110, 0));  // stays as in its last frame
    clips->Play("wave");
    EXPECT_EQ(arm->At(), Point(70, 0));
    arm->SetAt({0, 7});  // the code puts it somewhere else
    RunQuarters(4);
    EXPECT_EQ(arm->At(), Point(60, 7));
    const Ref<Node> copy = node->Copy(scene);
    copy->Get<Clips>()->Sample("wave", 0);
    EXPECT_EQ(copy->Find("Arm")->At(), Point(20, 7));
}

TEST_F(ClipTest, SwitchesAtItsVeryEnd) {
    clips->Add("blink", MakeClip("blink", R"({ "length": 0.3, "tracks": [
        { "node": "Arm", "what": "active", "keys": [[0, true], [0.3, false]] } ] })"));
    const Ref<Node> arm = Node::Make("Arm", node);
    clips->Play("blink");
    RunFrames(7);
    EXPECT_FALSE(arm->IsOn());
}

TEST_F(ClipTest, CallsEachEventOnceAfterAllTracks) {
    MakeClip("events", R"({ "length": 0.5, "tracks": [ { "what": "y", "keys": [[0, 0], [0.5, 10]] } ],
        "events": [[0, "Ring", "start"], [0.1, "Ring", "a"], [0.2, "Ring", "b"], [0.5, "Ring", "end"], [0.3, "Nobody"]] })");
    clips->fields.play = "events";
    clips->Play();
    EXPECT_EQ(Trace, "");
    clips->ended.Add([&](const std::string& name) { Trace += "ended " + name; });
    gong->act = [&] { EXPECT_NE(node->At().y, 0); };
    RunQuarters(1);
    EXPECT_EQ(Trace, "start a b ");
    RunQuarters(3);
    EXPECT_EQ(Trace, "start a b end ended events");
}

TEST_F(ClipTest, AnEventMayStopOrReplaceItsClipOrHideItsNode) {
    const std::string text = R"({ "length": 0.2, "events": [[0.1, "Ring", "1"], [0.1, "Ring", "2"]] })";
    clips->Add("first", MakeClip("first", text));
    clips->Add("other", MakeClip("other", R"({ "length": 1, "events": [[0, "Ring", "other"]] })"));
    const std::pair<std::function<void()>, const char*> cases[] = {
        {[&] { clips->Stop(); }, "1 "},
        {[&] { clips->Play("other"); }, "1 other "},
        {[&] { node->SetOn(false); }, "1 2 "},  // pending events still fire
        {[&] { node->Destroy(); }, "1 "},
    };
    for (const auto& [act, expected] : cases) {
        Trace.clear();
        gong->act = [act = act] {
            if (Trace == "1 ") act();
        };
        node->SetOn(true);
        clips->Play("first");
        RunQuarters(2);
        EXPECT_EQ(Trace, expected);
    }
}

TEST_F(ClipTest, LoopsReportEachPassAndCanRunAtAnySpeed) {
    clips->Add("loop", MakeClip("loop", R"({ "length": 0.5, "loop": true,
        "tracks": [ { "what": "x", "keys": [[0, 0], [0.5, 100]] } ], "events": [[0.25, "Ring", "half"]] })"));
    clips->ended.Add([&](const std::string&) { Trace += "pass "; });
    clips->Play("loop");
    RunQuarters(3);
    EXPECT_EQ(Trace, "half pass half ");
    EXPECT_NEAR(node->At().x, 50, 1e-3);
    clips->speed = 4;
    RunQuarters(1);
    EXPECT_EQ(Trace, "half pass half pass half pass half ");
    clips->speed = 0;
    RunQuarters(1);
    EXPECT_NEAR(node->At().x, 50, 1e-3);
    clips->speed = -0.5;
    RunQuarters(1);
    EXPECT_NEAR(node->At().x, 25, 1e-3);
    clips->Play("loop", {.from = 1, .loop = false});
    clips->speed = -1;
    EXPECT_EQ(node->At().x, 100);
    RunQuarters(3);
    EXPECT_EQ(node->At().x, 0);
    EXPECT_FALSE(clips->IsPlaying());
}

TEST_F(ClipTest, PlaysWhileItsNodeIsActive) {
    MakeClip("grow", R"({ "length": 1, "tracks": [ { "what": "scale", "keys": [[0, 0], [1, 1]] } ] })");
    clips->fields.play = "grow";
    node->SetOn(false);
    node->SetOn(true);
    EXPECT_EQ(node->Scale(), Point(0, 0));
    RunQuarters(2);
    node->SetOn(false);
    RunQuarters(2);
    EXPECT_EQ(node->Scale(), Point(0.5, 0.5));
    node->SetOn(true);
    EXPECT_EQ(node->Scale(), Point(0, 0));
}

TEST_F(ClipTest, AnimatorsFollowTheirStates) {
    const Ref<Animator> animator = node->Add<Animator>();
    const auto add = [&](const char* state) {
        const std::string text = R"({ "length": 0.4, "events": [[0.1, "Ring", ")" + std::string(state) + R"("]] })";
        animator->fields.states.Add(state, MakeClip(std::string("state-") + state, text));
    };
    for (const char* state : {"Idle", "Jump", "Land", "Stop"}) add(state);
    animator->fields.start = "Idle";
    animator->fields.next = {{"Jump", "Land"}};
    animator->Play("Jump");
    RunQuarters(2);
    EXPECT_EQ(animator->Current(), "Land");
    EXPECT_NEAR(animator->Time(), 0.1, 1e-6);
    RunQuarters(3);
    EXPECT_EQ(Trace, "Jump Land ");
    EXPECT_FALSE(animator->IsPlaying());
    animator->SetFlag("Stop", true);
    EXPECT_EQ(animator->Current(), "Stop");
    animator->SetFlag("Stop", false);
    EXPECT_EQ(animator->Current(), "Idle");
    animator->Advance(0.2);
    EXPECT_EQ(Trace, "Jump Land Idle ");
    EXPECT_FALSE(animator->Play("Fly"));
    EXPECT_TRUE(Logged("no clip \"Fly\""));
}

TEST_F(ClipTest, SaysWhatIsWrongWithAFile) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({ "length": 0 })", "needs a length"},
        {R"({ "length": 1, "tracks": [ { "what": "size", "keys": [[0, 1]] } ] })", "unknown \"what\": \"size\""},
        {R"({ "length": 1, "tracks": [ { "what": "x", "keys": [[0, 1, "fast"]] } ] })", "unknown ease \"fast\""},
        {"{\n oops", "line 2"},
    };
    for (const auto& [text, words] : cases) {
        EXPECT_TRUE(MakeClip(std::string("wrong ") + words, text));  // it can still be played
        EXPECT_TRUE(Logged(words)) << words;
    }
    EXPECT_FALSE(Clip::Find("nothing"));
    EXPECT_TRUE(Logged("there is no clip \"nothing\""));
}

}  // namespace
