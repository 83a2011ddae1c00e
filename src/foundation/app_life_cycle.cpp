#include "foundation/app_life_cycle.h"

#include <map>

#include "foundation/cache.h"

std::vector<void (*)()>& AppLifeCycle::Steps(AppPhase phase) {
    static std::map<AppPhase, std::vector<void (*)()>> steps;
    return steps[phase];
}

void AppLifeCycle::Enter(AppPhase phase) {
    for (const auto step : Steps(phase)) Guarded(step);
}

std::vector<Routine (*)()>& AppLifeCycle::LoadSteps(SceneType scene) {
    static std::map<SceneType, std::vector<Routine (*)()>> steps;
    return steps[scene];
}

Routine AppLifeCycle::LoadFor(SceneType scene) {
    for (const auto load : LoadSteps(scene)) co_await load();
}
