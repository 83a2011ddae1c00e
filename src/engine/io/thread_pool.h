// Work beside the frame. What touches nodes, textures or the game's state belongs into `done`, on the main thread.
#pragma once
#include <functional>

#include "engine/base/delegate.h"

// `work` runs on one of a few threads, in order of urgency, then of asking; `done` in a later frame, before the
// pointer.
enum class Priority { Soon, WhenIdle };
void RunInBackground(std::function<void()> work, Action done = {}, Priority urgency = Priority::Soon);
// From any thread: called on the main thread in the next frame, never inside this call.
void PostToMain(std::function<void()> call);

// Ends all that has been asked for, and calls back at once. For those who can't go on without.
void FinishBackground();
// Every frame waits for its background work, so that driven runs and tests always go the same way.
void SetBackgroundLockstep(bool inStep);
