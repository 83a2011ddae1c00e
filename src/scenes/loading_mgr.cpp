#include "scenes/loading_mgr.h"

#include "assets/aab_define.h"
#include "assets/aab_util.h"
#include "assets/res_mgr.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/scene/world.h"
#include "engine/time/clocks.h"
#include "foundation/app_life_cycle.h"
#include "foundation/cache.h"
#include "scenes/install.h"
#include "scenes/loading_view.h"
#include "ui/ui_mgr.h"

namespace {

struct Change : Singleton<Change> {
    Ref<Node> left;      // the scene that is on its way out
    double shownAt = 0;  // when the curtain came, seconds since the program started
};

// Answers whether it may begin.
bool Begin(const char* to) {
    Ref<Node>& left = Change::Instance().left;
    if (left == World::Scene() || World::SceneName() == "Loading") {
        LogWarning("{} is not opened: another scene is on its way", to);
        return false;
    }
    left = World::Scene();
    return true;
}

void Open(const char* scene) {
    const SceneLoading loading(scene);
    loading.WhenDone([loading] {
        if (UIMgr::Instance) UIMgr::Instance->ClearAllViewStack();  // open popups would go with their scene
        loading.Activate();
    });
}

void Leave() {
    if (Cache.LastSceneName == "Game") AppLifeCycle::Enter(AppPhase::LeaveLevel);
    if (Cache.LastSceneName == "Main") AppLifeCycle::Enter(AppPhase::LeaveHome);
}

Ref<Node> FindCurtain() {
    return UIMgr::Instance ? UIMgr::Instance->GetPopUICanvasRoot()->Find("Loading") : nullptr;
}

Ref<Node> NeedCurtain() {
    const Ref<Node> known = FindCurtain();
    if (known) return known;
    const Ref<Node> made = LoadingMgr::OnLoadingViewEnter();
    if (made) made->SetName("Loading");
    return made;
}

void LoadEditor(const char* scene) {
    if (!Begin(scene)) return;
    LoadingMgr::ShowLoadingView();
    Leave();
    Open(scene);
}

}  // namespace

void LoadingMgr::LoadMain() {
    if (Cache.IsPlayTest) return LoadLevelEditor();
    if (!Begin("Main")) return;
    ShowLoadingView();
    Cache.NextSceneName = "Main";
    if (Cache.LastSceneName == "Game") AppLifeCycle::Enter(AppPhase::LeaveLevel);
    Open("Loading");
}

void LoadingMgr::LoadGame() {
    if (!Begin("Game")) return;
    Cache.IsFirstMain = false;
    if (Cache.CurScene != SceneType::LevelEditor) ShowLoadingView();
    Cache.NextSceneName = "Game";
    Leave();
    AABUtil::ClearMainCache();
    Open("Loading");
}

void LoadingMgr::LoadLevelEditor() {
    LoadEditor("LevelEditor");
}

void LoadingMgr::LoadEditorPage() {
    LoadEditor("PageEditor");
}

void LoadingMgr::ShowLoadingView() {
    Cache.EscEnable = false;
    Cache.LoadingStyle = LookRandom().Below(3);
    const Ref<Node> curtain = NeedCurtain();
    if (!curtain) return;
    curtain->SetPlace(curtain->Parent()->ChildCount());
    curtain->SetOn(false);  // it may be rising
    curtain->SetOn(true);
    Change::Instance().shownAt = DeviceTime().RealSeconds();
}

Routine LoadingMgr::HideLoadingView(double seconds) {
    const double rest = Change::Instance().shownAt + seconds - DeviceTime().RealSeconds();
    if (rest > 0) co_await Seconds(rest);
    Cache.EscEnable = true;
    const Ref<Node> curtain = FindCurtain();
    if (curtain && curtain->IsActive()) curtain->Get<LoadingView>()->PlayEndAni();
}

Ref<Node> LoadingMgr::OnLoadingViewEnter() {
    const Ref<Template> curtain = ResMgr::Instance->PrefabGroup.GetOrWait(AABDefine::LoadingPrefab);
    return curtain && UIMgr::Instance ? curtain->Copy(UIMgr::Instance->GetPopUICanvasRoot()) : nullptr;
}

void PrepareCurtain() {
    ResMgr::Instance->PrefabGroup.TryPrepare(AABDefine::LoadingPrefab);
}

// The scene begins behind the one that the loading scene has shown.
void RaiseCurtain() {
    if (Cache.LastSceneName.empty()) return;  // it follows the splash
    if (const Ref<Node> curtain = NeedCurtain()) curtain->Get<LoadingView>()->PlayEndAni();
}
