// Start-up component of the home scene.
#include "engine/platform/input.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "foundation/analytics/ta_events.h"
#include "foundation/app_life_cycle.h"
#include "foundation/cache.h"
#include "foundation/saves/runtime_data.h"
#include "scenes/level_controller.h"
#include "scenes/loading_mgr.h"

namespace {

class MainSceneInit final : public Component {
public:
    // The exchange runs before the call, so CoverScene gets the former scene as its argument while
    // Cache.CurScene already says Main.
    void OnCreate() override { LoadingMgr::CoverScene(*node, std::exchange(Cache.CurScene, SceneType::Main)); }
    void OnStart() override {
        SetMultiTouch(false);  // two fingers would drag the pages in opposite directions
        LevelController::PrepareTargetSprite();
        Runtime().ShopOpenScene = TAPayScene::MainCoinStore;
        AppLifeCycle::Enter(AppPhase::EnterHomepage);
        AppLifeCycle::Enter(AppPhase::TryPrepareBaseRes);
        // The loading scene reads this name to decide what to free, so it must be set before the
        // player leaves.
        Cache.LastSceneName = World::SceneName();
    }
    // The setting is not tied to this scene, so it is restored for the next one.
    void OnDestroy() override { SetMultiTouch(true); }
};

const Registered<MainSceneInit> MainSceneInitClass("MainSceneInit");

}  // namespace
