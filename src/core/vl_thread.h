// Brings calls from other threads to the main thread, where the game lives.
#pragma once
#include "engine/base/delegate.h"

namespace VLThread {

// Never inside the call: it runs in the first frame by which so many seconds have passed, in the order of posting.
// From another thread pass a closure or a delegate that was made in the main thread.
void RunOnMainThread(Action action, float delay = 0);

}  // namespace VLThread

namespace VLThreadReal {

// At once when called in the main thread, else in the next frame.
void RunOnMainThread(Action action);

}  // namespace VLThreadReal
