// Fixture with an empty scene that is destroyed after the test.
#pragma once
#include <gtest/gtest.h>

#include "engine/scene/world.h"

class SceneTest : public testing::Test {
protected:
    ~SceneTest() override { World::Reset(); }
    static void RunFrames(int count, double seconds = 0.05) {
        for (int i = 0; i < count; i++) World::RunFrame(seconds);
    }
    Ref<Node> scene = World::Scene();
};
