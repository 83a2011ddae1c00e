#include "devtools/function_mgr.h"

#include "engine/scene/world.h"
#include "foundation/app_life_cycle.h"
#include "foundation/cache.h"

namespace {

const AppHook ShowStatistics(AppPhase::EnterLevel, 90, [] {
    if (!Cache.IsWithTools || !FunctionMgr::CollectBall.IsOn()) return;
    if (const Ref<Node> panel = World::Scene()->FindBelow("CollectPanel")) panel->SetOn(true);
});

}  // namespace
