// Start-up component of the level scene.
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "foundation/app_life_cycle.h"
#include "foundation/cache.h"
#include "scenes/loading_mgr.h"
#include "ui/popups/ui_mgr.h"

namespace {

// Covers the new scene in OnCreate, before OnStart prepares it. The exchange marks Game as the
// current scene and passes on the previous one, by which CoverScene chooses between curtain and
// splash.
class GameSceneInit final : public Component {
public:
    void OnCreate() override { LoadingMgr::CoverScene(*node, std::exchange(Cache.CurScene, SceneType::Game)); }
    void OnStart() override {
        // LoadingMgr reads this name when leaving, to choose the teardown.
        Cache.LastSceneName = World::SceneName();
        UIMgr::Instance->TryPrepareView("GetStars");
        AppLifeCycle::Enter(AppPhase::EnterGame);
        AppLifeCycle::Enter(AppPhase::TryPrepareBaseRes);
    }
};

const Registered<GameSceneInit> GameSceneInitClass("GameSceneInit");

}  // namespace
