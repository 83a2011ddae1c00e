// Thread pool. `work` must not touch nodes, textures or game state; do that in `done`, which runs on the main thread.
#pragma once
#include <functional>

#include "engine/base/delegate.h"

// Tasks start by priority, then in submission order. `done` runs in a later frame, in FramePhase::Loads.
enum class Priority { Soon, WhenIdle };
void RunInBackground(std::function<void()> work, Action done = {}, Priority priority = Priority::Soon);
// Callable from any thread. `call` runs on the main thread in the next frame, never inside this call.
void PostToMain(std::function<void()> call);

// Blocks until all tasks have finished, and runs their callbacks.
void FinishBackground();
// Drops the calls that were posted to the main thread and haven't run, when the session that they belong to ends.
void DropPosts();
// Makes every frame wait for its background tasks, so that the driver and tests are deterministic.
void SetBackgroundLockstep(bool lockstep);
