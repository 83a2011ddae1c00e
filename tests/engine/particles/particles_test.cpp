/*
 * Plays particle effects from JSON and checks where the particles stand, when an effect ends and
 * how its data is inherited and copied. One test reads a ParticleEffect directly and asks for a
 * single moment; the others write a view file, load it as a Template and copy it into the scene.
 * Time moves in quarter seconds through RunQuarters, and the callbacks on "ended" write into the
 * trace that the tests compare.
 */
#include "engine/particles/particles.h"

#include "engine/assets/template.h"
#include "engine/time/clocks.h"
#include "support/expect_log.h"
#include "support/pictures.h"
#include "support/scene_test.h"
#include "support/temp_folder.h"

namespace {

class ParticlesTest : public SceneTest {
protected:
    ParticlesTest() {
        _pictures.Add("fx/test", 10, 10, 0xffffff);
        _pictures.Add("fx/streak", 20, 10, 0xffffff);
        _pictures.Use();
    }
    // Templates stay cached, so each test uses its own keys.
    Ref<Node> Play(const std::string& key, const std::string& particles) {
        // The file lies below views/effects, while Find takes the key without "views/" and
        // ".json". It has to be written before Find looks for it.
        WriteFile(ProgramFolders().assets + "/views/effects/" + key + ".json", R"({ "Particles": )" + particles + " }");
        return Template::Find("effects/" + key)->Copy(scene);
    }
    void RunQuarters(int count) {
        // A frame of 0.05 s at five times the speed is 0.25 s of game time.
        GameTime().scale = 5;
        RunFrames(count, 0.05);
    }
    std::string trace;

private:
    TestPictures _pictures;
};

// Numbers of the preview tool for the same effect, seed and moment.
TEST_F(ParticlesTest, StandWhereThePreviewShowsThem) {
    ParticleEffect effect;
    // Read returns its complaints as text, so an empty string means that each field was
    // understood.
    const std::string wrong = effect.Read(ParseJson(R"({ "length": 1, "tint": "#4060ff", "scale": 2, "parts": [
        { "name": "shards", "picture": "fx/test", "count": 5, "time": 0.2, "life": [0.4, 0.8], "area": ["ring", 30],
          "speed": [100, 300], "drag": 2, "gravity": 800, "orbit": 90, "size": [20, 60], "turn": [0, 360],
          "spin": [-300, 300], "color": ["tint", "light", "#ff000080"], "to": "deep",
          "grow": [[0, 0.5], [0.5, 1, "out"], [1, 0.2]] },
        { "name": "rain", "picture": "fx/test", "rate": 8, "delay": 0.1, "life": 0.3, "at": [5, 6],
          "area": ["box", 100, 40], "way": 90, "speed": 50, "along": true, "trail": 0.1, "size": 10 },
        { "name": "disc", "picture": "fx/test", "count": 2, "life": 0.9, "area": ["disc", 50], "way": [0, 90], "size": 12 },
        { "name": "path", "picture": "fx/test", "count": 3, "time": 0.3, "life": 0.5, "area": ["path", 90, 30], "size": 12 }
    ] })"));
    EXPECT_EQ(wrong, "");
    std::vector<ParticleEffect::Particle> now;
    // Time and seed fix the outcome completely, so random ranges still give the numbers below.
    effect.Show({.time = 0.35, .seed = 7}, now);
    struct {
        float x, y, width, turn, alpha;
        unsigned color;
    } const expected[] = {
        {146.81, 31.12, 63.34, 351.1, 1, 0x3f52db},
        {-51.03, 61.23, 109.76, 226.2, 1, 0x7882dd},
        {-145.3, -47.13, 107.33, 160.7, 0.729, 0xa71f55},
        {-6.66, -137.07, 64.96, 65.8, 1, 0x3f56e7},
        {73.34, -90.73, 87.77, 95.1, 1, 0x8b95e8},
        {-48.01, 58.36, 10, 90, 0.292, 0xffffff},
        {-48.01, 63.36, 20, 90, 0.417, 0xffffff},
        {-70.38, 43.17, 10, 90, 0.7, 0xffffff},
        {-70.38, 48.17, 20, 90, 1, 0xffffff},
        {92.4, 16.24, 24, 0, 1, 0xffffff},
        {42.34, 75.48, 24, 0, 1, 0xffffff},
        {30, 10, 24, 0, 0.75, 0xffffff},
        {90, 30, 24, 0, 1, 0xffffff},
        {150, 50, 24, 0, 1, 0xffffff},
    };
    // Must stop the test on a mismatch, because the loop uses the size of one list to index the
    // other.
    ASSERT_EQ(now.size(), std::size(expected));
    for (size_t i = 0; i < now.size(); i++) {
        SCOPED_TRACE(i);
        EXPECT_NEAR(now[i].place.x, expected[i].x, 0.02);
        EXPECT_NEAR(now[i].place.y, expected[i].y, 0.02);
        EXPECT_NEAR(now[i].size.width, expected[i].width, 0.02);
        EXPECT_NEAR(now[i].turn, expected[i].turn, 0.1);
        EXPECT_NEAR(now[i].color.alpha, expected[i].alpha, 0.005);
        // The expected colors are rounded to bytes, and one step of a byte is 1 / 255, about
        // 0.004.
        EXPECT_NEAR(now[i].color.red, Rgb(expected[i].color).red, 0.005);
        EXPECT_NEAR(now[i].color.blue, Rgb(expected[i].color).blue, 0.005);
    }
}

TEST_F(ParticlesTest, EndOnceInEachPlay) {
    const Ref<Node> node =
        Play("once", R"({ "length": 0.5, "parts": [ { "picture": "fx/test", "life": 1, "size": 10 } ] })");
    const Ref<Particles> particles = node->Get<Particles>();
    particles->ended.Add([&] { trace += "ended "; });
    RunQuarters(1);
    EXPECT_EQ(trace, "");
    RunQuarters(5);
    EXPECT_EQ(trace, "ended ");
    node->SetOn(false);
    // Switching the node off and on begins a new play. This one is cut off after 0.25 s and must
    // not report an end, not even while 0.75 s pass with the node off.
    node->SetOn(true);
    RunQuarters(1);
    node->SetOn(false);
    RunQuarters(3);
    EXPECT_EQ(trace, "ended ");
    node->SetOn(true);
    RunQuarters(2);
    // Three plays, two ends: the last play ends after 0.5 s, the length of the effect, although
    // the particles' life is 1.
    EXPECT_EQ(trace, "ended ended ");
}

TEST_F(ParticlesTest, LoopsEndSoftlyOnceStopped) {
    const Ref<Node> node = Play("loop", R"({ "length": 0.5, "loop": true, "parts": [
        { "picture": "fx/test", "size": 10 }, { "picture": "fx/test", "size": 10, "rate": 8, "life": 0.6 } ] })");
    const Ref<Particles> particles = node->Get<Particles>();
    particles->ended.Add([&] { trace += "ended"; });
    RunQuarters(8);
    EXPECT_EQ(trace, "");
    // The static picture and five particles: births are 0.125 s apart, so the ages 0, 0.125, 0.25,
    // 0.375 and 0.5 are within the life of 0.6.
    EXPECT_EQ(particles->Visible().size(), 6);
    particles->StopEffect();
    RunQuarters(1);
    EXPECT_EQ(particles->Visible().size(), 4);  // the static picture, nearly faded, and the newest particles
    EXPECT_LT(particles->Visible()[0].color.alpha, 0.2f);
    // The youngest particle is now 0.5 s old and still alive, so the end has to wait; a quarter
    // later it would be 0.75 s old.
    RunQuarters(1);
    EXPECT_EQ(trace, "");
    RunQuarters(1);
    EXPECT_EQ(trace, "ended");
    EXPECT_TRUE(particles->Visible().empty());
}

TEST_F(ParticlesTest, TakeFieldsFromTheirBaseAndFromCode) {
    // The base has to be written first, because "derived" looks it up by its key when it loads.
    Play("base", R"({ "length": 1, "scale": 2, "tint": "#ff0000", "parts": [
        { "name": "a", "picture": "fx/test", "count": 3, "size": 1 }, { "name": "b", "picture": "fx/test" } ] })");
    const Ref<Particles> particles = Play("derived", R"({ "base": "base", "scale": 3, "parts": [
        { "name": "c", "picture": "fx/test" }, { "name": "a", "size": 5 } ] })")
                                         ->Get<Particles>();
    const ParticleEffect& data = particles->Data();
    // Scales multiply, 2 * 3, while the tint is taken over as it is.
    EXPECT_EQ(data.scale, 6);
    EXPECT_EQ(data.tint, Rgb(0xff0000));
    ASSERT_EQ(data.parts.size(), 3);
    // Parts are matched by name: "a" keeps its place and count and gets the new size. The unknown
    // "c" goes behind the base's parts, although it is listed first.
    EXPECT_EQ(data.parts[0].size.to, 5);
    EXPECT_EQ(data.parts[0].count, 3);
    EXPECT_EQ(data.parts[2].name, "c");
    const Ref<Node> copy = particles->node->Copy(scene);
    // A change to a copy must stay with the copy; the node it was copied from keeps its count of
    // 3.
    copy->Get<Particles>()->SetCount("a", 40);
    EXPECT_EQ(copy->Get<Particles>()->Data().parts[0].count, 40);
    EXPECT_EQ(particles->Data().parts[0].count, 3);
}

TEST_F(ParticlesTest, PlayByTheirKeyUnderTheChildrenOfANode) {
    Play("by-key", R"({ "length": 0.5, "parts": [ { "picture": "fx/test", "size": 10 } ] })");
    const Ref<Node> node = Node::Make("node", scene);
    Node::Make("child", node);
    // Off while the effect is set up, so that it begins with its key and listener in place.
    node->SetOn(false);
    const Ref<Effect> effect = node->Add<Effect>();
    effect->fields.key = "by-key";
    effect->ended.Add([&] { trace += "ended "; });
    node->SetOn(true);
    // The effect's own node was put in at index 0 and pushed the child back.
    EXPECT_EQ(node->Child(1)->Name(), "child");
    RunQuarters(2);
    EXPECT_EQ(trace, "ended ");
    const Ref<Node> copy = node->Copy(scene);
    // Two and not three: the copy has one effect node, not a copied one and a new one.
    EXPECT_EQ(copy->ChildCount(), 2);
    copy->Get<EffectSource>()->ended.Add([&] { trace += "copy "; });
    RunQuarters(2);
    // The listener of the first node isn't copied, or "ended " would appear again.
    EXPECT_EQ(trace, "ended copy ");
}

TEST_F(ParticlesTest, StayWhereTheyWereBornWhileTheirNodeFlies) {
    const Ref<Node> node = Play("trail", R"({ "length": 1, "loop": true, "parts": [
        { "picture": "fx/test", "size": 10, "rate": 4, "life": 1, "stay": true } ] })");
    // With a scale other than 1, a place that isn't converted back into the node's space would
    // show up as a wrong distance.
    node->SetScale(2);
    std::vector<float> places;
    // Four births a second make one per quarter: one at the start at 0, then one at each new
    // position. After 0.75 s none has reached its life of 1.
    for (int i = 1; i < 4; i++) {
        node->SetWorldPosition({float(i), 0});
        RunQuarters(1);
    }
    for (const ParticleEffect::Particle& particle : node->Get<Particles>()->Visible()) {
        places.push_back(Transform(node->ToWorld(), particle.place).x);
    }
    // One world unit is 100 scene units, so the positions 1, 2 and 3 come out as 100, 200 and 300.
    EXPECT_EQ(places, (std::vector<float>{0, 100, 200, 300}));
}

}  // namespace
