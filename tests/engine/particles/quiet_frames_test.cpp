// Running clips, tweens and particles don't allocate in frames in which nothing begins or ends.
#include "engine/assets/template.h"
#include "engine/clips/clip_player.h"
#include "engine/clips/tween.h"
#include "engine/io/thread_pool.h"
#include "engine/particles/particles.h"
#include "support/allocations.h"
#include "support/baked_assets.h"
#include "support/scene_test.h"

namespace {

TEST_F(SceneTest, QuietFramesDoNotAllocate) {
    const BakedAssets assets;
    const Ref<Node> girl = Template::Find("rig/girl")->Copy(scene);
    const Ref<Node> light = Template::Find("effects/StarTrail")->Copy(scene);
    // The durations of 100 are far longer than the two seconds the test runs, so no tween ends
    // while allocations are counted.
    MoveWorldAlong(light, {{1, 2}, {3, 3}}, 100);
    Sequence(girl).Append(MoveX(girl, 5, 100)).Join(Scale(girl, 2, 100)).Yoyo();
    DrawList list;
    const auto run = [&] {
        for (int i = 0; i < 60; i++) {
            World::RunFrame(1 / 60.);
            list.Begin({1080, 1920});
            light->GetBelow<Particles>()->Draw(list, {});
        }
    };
    // The first second is a warm-up in which lists and buffers may grow to the size they need; the
    // second one has to manage with what is there.
    run();
    FinishBackground();  // finish pending loads before counting
    const size_t before = Allocations();
    run();
    EXPECT_EQ(Allocations(), before);
    // Without a clip still playing, the equal counts would say nothing about clips.
    EXPECT_TRUE(girl->Get<Clips>()->IsPlaying());
}

}  // namespace
