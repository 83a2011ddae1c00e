/*
 * Checks that work given to the background reports back on a frame of the main thread, and that a
 * callback is dropped when its owner is gone.
 */
#include "engine/io/thread_pool.h"

#include <atomic>

#include "support/scene_test.h"

namespace {

class Background : public SceneTest {};

TEST_F(Background, CallsBackInALaterFrameUnlessTheOwnerIsDestroyed) {
    SetBackgroundLockstep(true);
    std::atomic<int> worked = 0;
    int called = 0;
    struct Owner : Object {};
    Owner owner;
    auto shortLived = std::make_unique<Owner>();
    RunInBackground([&] { worked++; }, {&owner, [&] {
                                            called++;
                                            RunInBackground([&] { worked++; }, {&owner, [&] { called += 10; }});
                                        }});
    RunInBackground([&] { worked++; }, {shortLived.get(), [&] { called += 100; }});
    PostToMain([&] { called += 1000; });
    shortLived.reset();
    EXPECT_EQ(called, 0);
    RunFrames(1);
    EXPECT_EQ(worked, 3);
    // 1 + 10 + 1000: the nested job finished in the same frame, and the destroyed owner's 100 is
    // missing although its work ran.
    EXPECT_EQ(called, 1011);
    SetBackgroundLockstep(false);
}

}  // namespace
