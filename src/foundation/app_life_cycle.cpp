#include "foundation/app_life_cycle.h"

#include <map>

#include "foundation/cache.h"

namespace {

template <class Key, class Call>
class Ordered {  // made when the first one joins, whichever file that is in
public:
    static void Add(Key key, int order, Call call) { All()[key].emplace(order, call); }
    static const std::multimap<int, Call>& Of(Key key) { return All()[key]; }

private:
    static auto& All() {
        static std::map<Key, std::multimap<int, Call>> all;
        return all;
    }
};
using Hooks = Ordered<AppPhase, void (*)()>;
using Steps = Ordered<SceneType, Routine (*)()>;

}  // namespace

AppHook::AppHook(AppPhase phase, int order, void (*call)()) {
    Hooks::Add(phase, order, call);
}

LoadStep::LoadStep(SceneType scene, int order, Routine (*load)()) {
    Steps::Add(scene, order, load);
}

void AppLifeCycle::Enter(AppPhase phase) {
    for (const auto& [order, call] : Hooks::Of(phase)) Guarded(call);
}

Routine AppLifeCycle::LoadFor(SceneType scene) {
    for (const auto& [order, load] : Steps::Of(scene)) co_await load();
}
