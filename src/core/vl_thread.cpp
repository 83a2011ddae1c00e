#include "core/vl_thread.h"

#include <thread>

#include "core/singleton.h"
#include "engine/io/thread_pool.h"
#include "engine/scene/world.h"
#include "engine/time/clocks.h"

namespace {

struct Posted {
    Action action;
    double delay;
};
struct WaitingPosts : Singleton<WaitingPosts> {  // so that none outlives its session
    std::vector<Posted> posts;
};

void RunDue() {
    auto& waiting = WaitingPosts::Instance().posts;
    if (waiting.empty()) return;
    std::vector<Posted> due;
    for (Posted& posted : std::exchange(waiting, {})) {
        posted.delay -= GameTime().unscaledDelta;
        (posted.delay > TimeEpsilon ? waiting : due).push_back(std::move(posted));
    }
    for (const Posted& posted : due) Guarded([&] { posted.action(); });
}

const FrameStep Step(FramePhase::Pointer, RunDue);  // posts arrive in the previous phase
const std::thread::id MainThread = std::this_thread::get_id();

}  // namespace

void VLThread::RunOnMainThread(Action action, float delay) {
    PostToMain([action = std::move(action), delay] { WaitingPosts::Instance().posts.push_back({action, delay}); });
}

void VLThreadReal::RunOnMainThread(Action action) {
    if (std::this_thread::get_id() == MainThread) {
        action();
    } else {
        PostToMain(std::move(action));
    }
}
