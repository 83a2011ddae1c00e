#include "core/vl_event.h"

#include <gtest/gtest.h>

#include <future>

namespace {

TEST(VLEvent, HoldsEachCallbackOnceAndRunsOverASnapshot) {
    VLEvent<int> event;
    int sum = 0;
    VLEvent<int>::Callback leaves, stays = [&](int value) { sum += 10 * value; };
    leaves = [&](int value) {
        sum += value;
        event.RemoveListener(leaves);
    };
    for (const auto& callback : {leaves, stays, stays}) event.AddListener(callback);
    event.Run(1);
    event.Run(2);
    EXPECT_EQ(sum, 31);
    event.RemoveListener(stays);
    EXPECT_TRUE(event.IsEmpty());
}

TEST(VLEvent, LosesNothingThatThreadsAddAtOnce) {
    VLEvent<> event;
    int calls = 0;
    {
        std::future<void> threads[4];
        for (std::future<void>& thread : threads) {
            thread = std::async(std::launch::async, [&] {
                for (int i = 0; i < 200; i++) event.AddListener([&] { calls++; });
            });
        }
    }
    event.Run();
    EXPECT_EQ(calls, 800);
}

}  // namespace
