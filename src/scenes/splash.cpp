// The splash scene: initialises the global managers, then loads the home behind a progress display.
#include "core/vl_date_online.h"
#include "engine/assets/assets.h"
#include "engine/base/log.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "engine/time/clocks.h"
#include "foundation/analytics/ta_manager.h"
#include "foundation/app_life_cycle.h"
#include "foundation/application_helper.h"
#include "foundation/cache.h"
#include "foundation/saves/user_module.h"
#include "scenes/dont_destory_object.h"
#include "scenes/resident.h"
#include "services/ads/ad_start.h"

namespace {

// Runs two routines side by side: LoadSplashView fetches the picture and its label, Initialized
// sets up the managers and loads the home. Either may finish first, so they meet only through
// members such as _loadingGo, _isInitialized and _progress. OnFrame moves the progress meanwhile
// and activates the home once it is full.
class Splash final : public Component {
public:
    void OnCreate() override {
        ApplicationHelper::Initialized();
        Cache.CurScene = SceneType::Splash;
    }

    void OnStart() override {
        Cache.IsFirstMain = true;
        Cache.IsFirstOpen = IsFirstOpen();
        Cache.SplashStartTime = float(DeviceTime().RealSeconds());
        Run(LoadSplashView());
        Run(Initialized());
    }

    void OnFrame() override { UpdateProgress(); }
    void OnDestroy() override { _view.Release(); }

private:
    static bool IsFirstOpen() { return !User().HasArchive(); }

    Routine LoadSplashView() {
        // Kept in a member so that OnDestroy can release it, whether or not the load has ended.
        _view = Assets::Load<Template>("SplashView");
        const Ref<Template> found = co_await _view;
        if (!found) co_return;
        const Ref<Node> view = found->Copy(node);
        view->SetName("SplashView");
        _loadingGo = view->Find("Loading");
        const Ref<Node> label = view->Find("Loading/Progress");
        if (label) _progressText = label->Get<Text>();
        // Frames have passed during the load, so the new label starts at the progress reached by
        // now.
        SetProgress(_progress);
        ShowLoading();
    }

    Routine Initialized() {
        DontDestoryObject::InitScript();
        DontDestoryObject::InitDataMananger();
        AppLifeCycle::Enter(AppPhase::SplashStart);
        DontDestoryObject::InitLanguages();
        _isInitialized = true;
        ShowLoading();

        VLDateOnline::UpdateServerTime(20);
        InitAds();
        AppLifeCycle::Enter(AppPhase::OnDataReadyOK);
        ILoader& loader = *Resident::Instance().MainLoader;
        co_await loader.StartUp();
        co_await StartLoadScene(Cache.IsWithTools ? "Choice" : loader.SceneName());
    }

    Routine StartLoadScene(const char* sceneName) {
        InitAdsForOldPlayers();
        const SceneLoading home(sceneName);
        // Only loads the scene. It is activated in IsReadyOk, after the display has reached 100%.
        co_await home;
        OnLoadCompleted(home);
    }

    void OnLoadCompleted(const SceneLoading& home) {
        // After a failure _home stays null and the limit stays at 90, so the display stops there
        // and the splash remains.
        if (!home.Result()) return LogError("场景加载失败：{}", home.Failure());
        _home = home;
        _curMaxProgress = 100;
        const int milliseconds = int((DeviceTime().RealSeconds() - Cache.SplashStartTime) * 1000);
        LogDebug("Splash Init RunTime = {}ms", milliseconds);
        if (User().SetInitUseTime(milliseconds)) {
            TAManager::SetStartUseTime(milliseconds);
        }
    }

    void ShowLoading() {  // needs both the view and the localised texts
        if (_loadingGo && _isInitialized) _loadingGo->SetOn(true);
    }

    // Creeps by 0.1% per frame up to 90% until the home is loaded, then runs quickly to 100%.
    void UpdateProgress() {
        // The test at the end uses the value from before this frame's step, so 100% is shown for a
        // frame before the scene changes. From 9000, a loaded home gives 10200, shown as 100; the
        // next frame sees 10200 and activates.
        const int before = _baseProgress;
        // At 10 a frame, 90% takes 900 frames. Without a home the sum stops at 9000 and never
        // reaches the 10000 that activates.
        if (before / 100 < _curMaxProgress) _baseProgress += _home ? 1200 : 10;
        SetProgress(std::min(_baseProgress / 100, _curMaxProgress));
        if (before >= 10000) IsReadyOk();
    }

    void IsReadyOk() {
        if (!_home) return LogError("Load Main Scene Error!!");
        _home.Activate();
    }

    void SetProgress(int value) {
        // Stored even without a label, for LoadSplashView to show later.
        _progress = value;
        if (_progressText) _progressText->SetText(std::to_string(value) + "%");
    }

    Loading<Template> _view;
    Ref<Node> _loadingGo;
    Ref<Text> _progressText;
    SceneLoading _home;     // null until it is loaded
    int _baseProgress = 0;  // hundredths of a per cent
    int _curMaxProgress = 90, _progress = 0;
    bool _isInitialized = false;
};

const Registered<Splash> SplashClass("Splash");

}  // namespace
