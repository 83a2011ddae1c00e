// The loading scene between home and levels: frees the last scene's assets and loads the next one's.
#include "assets/aab_define.h"
#include "assets/main_object_loader.h"
#include "assets/particle_pools.h"
#include "assets/res_mgr.h"
#include "assets/webp_async_loader.h"
#include "engine/scene/registered.h"
#include "engine/time/clocks.h"
#include "foundation/app_life_cycle.h"
#include "foundation/cache.h"
#include "scenes/resident.h"
#include "ui/popups/view_stack.h"

namespace {

constexpr double ShortestTime = 0.5;  // seconds; anything shorter would only flash

class LoadingSceneInit final : public Component {
public:
    void OnCreate() override {
        if (const Ref<Template> curtain = ResMgr::Instance->PrefabGroup.GetOrWait(AABDefine::LoadingPrefab)) {
            curtain->Copy(node);
        }
    }
    void OnStart() override {
        Cache.CurScene = SceneType::Loading;
        ViewStack::Instance().EnsureStackIsNull();
        if (Cache.LastSceneName == "Game") Resident::Instance().GameLoader.Release();  // its scene is gone by now
        Pictures::UnloadLarge();  // first, so that the next scene's preloads are kept
        if (Cache.LastSceneName == "Main") MainObjectLoader::Instance().Recycle(false);
        if (Cache.LastSceneName == "Game" && Cache.NextSceneName != "Game") {
            WebpAsyncLoader::Instance().ReleaseSprite(AABDefine::RetainRole);
        }
        Run(ChangeScene(DeviceTime().RealSeconds()));
    }

private:
    Routine ChangeScene(double beginTime) {
        if (Cache.NextSceneName == "Main") {
            AppLifeCycle::Enter(AppPhase::ToHome);
            Cache.IsFirstOpen = false;
        } else {
            co_await Resident::Instance().GameLoader.StartUp();
        }
        co_await NextFrame();
        if (ParticlePools::Instance) ParticlePools::Instance->DestoryHalf();
        Assets::FreeUnused();
        const SceneLoading next(Cache.NextSceneName);
        const double rest = beginTime + ShortestTime - DeviceTime().RealSeconds();
        if (rest > 0) co_await Seconds(rest);
        next.Activate();
    }
};

const Registered<LoadingSceneInit> LoadingSceneInitClass("LoadingSceneInit");

}  // namespace
