// Test fixture: a new player, the game's real assets and a scene.
#pragma once
#include "assets/res_mgr.h"
#include "engine/assets/assets.h"
#include "engine/io/thread_pool.h"
#include "engine/scene/world.h"
#include "support/player_test.h"

class HomeTest : public PlayerTest {
protected:
    HomeTest() {
        SetBackgroundLockstep(true);
        World::Resident()->Add<ResMgr>();
    }
    ~HomeTest() override {
        World::Reset();
        SetBackgroundLockstep(false);
    }
    static void Play(double seconds) {
        for (double now = 0; now < seconds; now += 0.05) World::RunFrame(0.05);
    }
};
