// Posts callbacks to the main thread, which runs all game code.
#pragma once
#include "engine/base/delegate.h"

namespace VLThread {

// Always deferred: runs in the first frame after `delay` seconds, in posting order. From another thread, pass a closure
// or a delegate that was created on the main thread.
void RunOnMainThread(Action action, float delay = 0);

}  // namespace VLThread

namespace VLThreadReal {

// Runs immediately on the main thread; from another thread, in the next frame.
void RunOnMainThread(Action action);

}  // namespace VLThreadReal
