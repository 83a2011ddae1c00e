/*
 * Changes scenes behind a curtain. The Load functions call Begin, which freezes the top popup,
 * drops the curtain and stores the teardown in whenClosed. ReadyOK runs it, and Open then loads
 * the next scene: the editors directly, the others by way of "Loading", with the destination kept
 * in Cache.NextSceneName. IsChanging turns further requests away meanwhile. The curtain belongs to
 * a scene's pop-up canvas, so CoverScene gives the new scene a cover of its own.
 */
#include "scenes/loading_mgr.h"

#include "assets/aab_define.h"
#include "assets/aab_util.h"
#include "assets/main_object_loader.h"
#include "assets/music_base.h"
#include "assets/res_mgr.h"
#include "core/device.h"
#include "engine/assets/assets.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/clips/tween.h"
#include "engine/graphics/letterbox.h"
#include "engine/graphics/picture.h"
#include "engine/scene/world.h"
#include "engine/text/text.h"
#include "engine/time/clocks.h"
#include "foundation/app_life_cycle.h"
#include "foundation/cache.h"
#include "scenes/install.h"
#include "scenes/loading_view.h"
#include "ui/popups/ui_mgr.h"

namespace {

// The splash picture over the first scene: it fades out once that scene's textures are loaded. Touches pass through.
class SplashCover final : public Component {
public:
    void OnStart() override {
        node->Find("Loading")->SetOn(true);
        node->Find("Loading/Progress")->Get<Text>()->SetText("100%");
        Run(Clear());
    }

private:
    Routine Clear() {
        co_await PicturesReady();
        co_await Fade(node, 0, 0.4);
        node->Destroy();
    }
};

struct Transition : Singleton<Transition> {
    Ref<Node> outgoing;          // the scene being left
    Action whenClosed;           // leaves that scene
    PictureHold curtainPicture;  // keeps the curtain's texture loaded, even when memory is short
    double shownAt = 0;          // when the curtain was shown, in seconds since launch
};

bool IsChanging() {
    // Nothing has to reset `outgoing`: once another scene has replaced it, the comparison turns
    // false by itself. In the Loading scene it is already false, although the change is only half
    // done, hence the test of the name.
    return Transition::Instance().outgoing == World::Scene() || World::SceneName() == "Loading";
}

Ref<Node> CopyCurtain(Ref<Node> parent) {
    const Ref<Template> curtain = parent ? ResMgr::Instance->PrefabGroup.GetOrWait(AABDefine::LoadingPrefab) : nullptr;
    return curtain ? curtain->Copy(parent) : nullptr;
}

Ref<Node> PopCanvas() {
    return UIMgr::Instance ? UIMgr::Instance->GetPopUICanvasRoot() : nullptr;
}

Ref<LoadingView> FindCurtain() {
    // Searched by name at each call, because the canvas changes with the scene. AddCurtain gives
    // its copy this name.
    const Ref<Node> curtain = PopCanvas() ? PopCanvas()->Find("Loading") : nullptr;
    return curtain ? curtain->Get<LoadingView>() : nullptr;
}

void AddCurtain(Ref<Node> popCanvas) {
    if (const Ref<Node> made = CopyCurtain(popCanvas)) made->SetName("Loading");
}

// Returns false if there is no curtain or it is already closed.
bool DropCurtain() {
    // Has to be read before ShowLoadingView, which turns an existing curtain off and on again.
    const bool wasClosed = FindCurtain() && FindCurtain()->IsClosed();
    LoadingMgr::ShowLoadingView();
    // The second test covers the case that no curtain could be made, for example without a canvas.
    if (wasClosed || !FindCurtain()) return false;
    FindCurtain()->PlayStartAni();
    return true;
}

// Scenes are laid out once, so the game takes a resized window's shape only between two of them.
void FitToWindow() {
    if (!Letterbox::IsOutOfShape()) return;
    Letterbox::Start(Letterbox::Window());
    Device::SetScreen(int(World::ScreenPixels().width), int(World::ScreenPixels().height));
}

void Open(const char* scene) {
    // The callback holds its own copy, since this local may be gone when loading is done. The old
    // scene stays until Activate.
    const SceneLoading loading(scene);
    loading.WhenDone([loading] {
        if (UIMgr::Instance) UIMgr::Instance->ClearAllViewStack();  // before the scene change destroys the open popups
        FitToWindow();
        loading.Activate();
    });
}

// `leave` tears down the old scene, so it waits until the curtain hides that.
void Begin(const char* to, Action leave) {
    // A refused request is dropped, not queued, and leaves the stored action of the running change
    // untouched.
    if (IsChanging()) return LogWarning("{} is not opened: another scene is on its way", to);
    const Ref<BaseView> popup = UIMgr::Instance ? UIMgr::Instance->GetTopView() : nullptr;
    if (popup) popup->ChangeViewState(ViewState::Freeze);  // it stays until the curtain hides it
    // Must come before `outgoing` is set: from then on IsChanging is true, and ShowLoadingView
    // would return without showing a curtain.
    const bool isFalling = Cache.CurScene != SceneType::LevelEditor && DropCurtain();
    Cache.NextSceneName = to;
    Transition::Instance().outgoing = World::Scene();
    Transition::Instance().whenClosed = std::move(leave);
    // With no curtain falling, nothing is left to wait for: it is missing, already closed, or the
    // level editor is being left. This comes last because ReadyOK needs whenClosed.
    if (!isFalling) LoadingMgr::ReadyOK();
}

void Leave() {
    // LastSceneName is the scene being left, as its own start-up recorded it. Other scenes
    // announce nothing here.
    if (Cache.LastSceneName == "Game") AppLifeCycle::Enter(AppPhase::ReadyLeaveGame);
    if (Cache.LastSceneName == "Main") AppLifeCycle::Enter(AppPhase::ReadyLeaveHomepage);
}

void LeaveForLoadingScene() {
    Leave();
    if (Cache.LastSceneName == "Main") MainObjectLoader::Instance().Recycle(true);
    AABUtil::ClearMainCache();
    Open("Loading");
}

void LoadEditor(const char* scene) {
    // Keeps just the pointer and may run much later, so `scene` must be a string that lasts, such
    // as a literal.
    Begin(scene, [scene] {
        Leave();
        MusicBase::StopMusic();
        MainObjectLoader::Instance().Recycle(false);
        Open(scene);
    });
}

}  // namespace

void LoadingMgr::LoadMain() {
    // A play test returns to the level editor instead of the home scene.
    if (Cache.IsPlayTest) return LoadLevelEditor();
    Begin("Main", [] {
        // Unlike ReloadMain, this path announces no ReadyLeaveHomepage when Main is left, and
        // doesn't clear the main cache.
        if (Cache.LastSceneName == "Game") AppLifeCycle::Enter(AppPhase::ReadyLeaveGame);
        if (Cache.LastSceneName == "Main") MainObjectLoader::Instance().Recycle(true);
        Open("Loading");
    });
}

void LoadingMgr::LoadGame() {
    Begin("Game", [] {
        // Set inside the action, so a refused request doesn't change it.
        Cache.IsFirstMain = false;
        LeaveForLoadingScene();
    });
}

void LoadingMgr::ReloadMain() {
    Begin("Main", LeaveForLoadingScene);
}

void LoadingMgr::LoadLevelEditor() {
    LoadEditor("LevelEditor");
}

void LoadingMgr::LoadEditorPage() {
    LoadEditor("PageEditor");
}

void LoadingMgr::ReadyOK() {
    // Emptied before it runs, so a stored action can't run twice.
    std::exchange(Transition::Instance().whenClosed, {})();
}

bool LoadingMgr::HasLeft(Ref<Node> scene) {
    // True as soon as a change has begun, even while the scene is still standing.
    return scene != World::Scene() || IsChanging();
}

void LoadingMgr::ShowLoadingView() {
    // The curtain of a running change must not be restarted, as that would uncover the scene.
    if (IsChanging()) return;
    // One of 0, 1 and 2, chosen before the curtain is made or switched on.
    Cache.LoadingStyle = LookRandom().Below(3);
    Transition::Instance().shownAt = DeviceTime().RealSeconds();
    const Ref<LoadingView> curtain = FindCurtain();
    if (!curtain) return AddCurtain(PopCanvas());
    curtain->node->SetOn(false);  // it may be rising
    curtain->node->SetOn(true);
}

Routine LoadingMgr::DropLoadingView() {
    // During a change the curtain is already on its way, so this just waits for it. Otherwise it
    // drops one, and returns at once if there is none or it is closed.
    if (!IsChanging() && !DropCurtain()) co_return;
    // The first test also ends the wait if the curtain is hidden or gone, and keeps the second
    // from using a null one.
    co_await Until([] { return !IsLoadingViewOn() || FindCurtain()->IsClosed(); });
}

RoutineHandle LoadingMgr::DelayHideLoadingView(double seconds) {
    return UIMgr::Instance->Run(HideLoadingViewByTime(seconds));
}

Routine LoadingMgr::HideLoadingViewByTime(double seconds) {
    // Counts from when the curtain was shown, not from this call. Shown at 10 with `seconds` 2, it
    // waits another 0.5 s at 11.5, and rises at once at 13.
    const double rest = Transition::Instance().shownAt + seconds - DeviceTime().RealSeconds();
    if (rest > 0) co_await Seconds(rest);
    if (IsChanging()) co_return;  // the scene change still needs the curtain
    RaiseCurtain();
}

bool LoadingMgr::IsLoadingViewOn() {
    return FindCurtain() && FindCurtain()->node->IsOn();
}

Ref<Node> LoadingMgr::OnLoadingViewEnter() {
    return CopyCurtain(PopCanvas());
}

void LoadingMgr::CoverScene(const Node& root, SceneType before) {
    const Ref<Node> canvas = root.Find("PopCanvas");
    // A scene reached through Loading continues under a curtain, which stays until RaiseCurtain.
    // Otherwise the splash covers it and removes itself.
    if (before == SceneType::Loading) return AddCurtain(canvas);
    if (const Ref<Node> splash = Assets::Make("SplashView", canvas)) splash->Add<SplashCover>();
}

bool LoadingMgr::IsSceneCovered() {
    // The splash counts until its fade is over, because it is destroyed only then.
    return IsLoadingViewOn() || (PopCanvas() && PopCanvas()->GetBelow<SplashCover>());
}

void PrepareCurtain() {
    // Requested early, so that CopyCurtain has less to wait for.
    ResMgr::Instance->PrefabGroup.TryPrepare(AABDefine::LoadingPrefab);
    Transition::Instance().curtainPicture = PictureHold("Loading/loading-curtain");
}

void RaiseCurtain() {
    // Without a curtain, or with an inactive one, there is nothing to raise.
    if (const Ref<LoadingView> curtain = FindCurtain(); curtain && curtain->node->IsActive()) curtain->PlayEndAni();
}
