#include "engine/io/thread_pool.h"

#include <atomic>

#include "support/scene_test.h"

namespace {

class Background : public SceneTest {};

TEST_F(Background, AnswersInALaterFrameAndNotToTheDead) {
    SetBackgroundLockstep(true);
    std::atomic<int> worked = 0;
    int answered = 0;
    struct Asker : Object {};
    Asker asker;
    auto mortal = std::make_unique<Asker>();
    RunInBackground([&] { worked++; }, {&asker, [&] {
                                            answered++;
                                            RunInBackground([&] { worked++; }, {&asker, [&] { answered += 10; }});
                                        }});
    RunInBackground([&] { worked++; }, {mortal.get(), [&] { answered += 100; }});
    PostToMain([&] { answered += 1000; });
    mortal.reset();
    EXPECT_EQ(answered, 0);
    RunFrames(1);
    EXPECT_EQ(worked, 3);
    EXPECT_EQ(answered, 1011);
    SetBackgroundLockstep(false);
}

}  // namespace
