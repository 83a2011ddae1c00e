// A level begins.
#include "assets/aab_define.h"
#include "assets/webp_async_loader.h"
#include "engine/scene/registered.h"
#include "engine/scene/world.h"
#include "foundation/app_life_cycle.h"
#include "foundation/cache.h"
#include "ui/ui_mgr.h"

namespace {

class GameSceneInit final : public Component {
public:
    void OnCreate() override { Cache.CurScene = SceneType::Game; }
    void OnStart() override {
        Cache.LastSceneName = World::SceneName();
        WebpAsyncLoader::Instance().TryPrepare(AABDefine::GetStarBg1);
        UIMgr::Instance->TryPrepareView("GetStars");
        AppLifeCycle::Enter(AppPhase::EnterLevel);
        AppLifeCycle::Enter(AppPhase::Prepare);
    }
};

const Registered<GameSceneInit> GameSceneInitClass("GameSceneInit");

}  // namespace
