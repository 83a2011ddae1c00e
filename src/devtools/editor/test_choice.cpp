// The developers' start screen: enters the game or one of the editors.
#include "core/log_help.h"
#include "engine/assets/assets.h"
#include "engine/base/log.h"
#include "engine/platform/settings.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "engine/ui/text_input.h"
#include "engine/ui/toggle.h"
#include "foundation/cache.h"
#include "foundation/saves/user_module.h"
#include "scenes/loading_mgr.h"

namespace {

constexpr const char* NameKey = "EditorName";

class TestChoice final : public Component {
public:
    void OnStart() override {
        _nameExitInput->SetWords(StoredSettings().Text(NameKey));
        _nameExitInput->onEndEdit.Add({this, &TestChoice::OnEditorNameExit});
        Bind(_synToggle, "SynSever");
        Bind(_closeAdsToggle, "vl:closeAds");
        if (Groups().TryGetABLevel()) User().Save();
        ShowABTestGroup();
    }

    void OnEnterGame() {
        if (std::exchange(_isClick, true)) return;
        Cache.WinStreakNum = 0;  // chosen for play tests
        LoadingMgr::LoadMain();
    }
    void OnEnterEditor() { Enter("LevelEditor"); }
    void OnEnterBuildEditor() { Enter("BuildEditor"); }

    void OnChangeABTest() {
        using enum ABTestLevel;
        ABTestLevel& group = Groups().TestLevel;
        if (group == LevelA_Default || group == LevelB_New) {
            group = group == LevelA_Default ? LevelB_New : LevelA_Default;
            User().Save();
        }
        ShowABTestGroup();
    }

private:
    static ABTestData& Groups() { return User().ABTestData; }

    void Bind(const Ref<Toggle>& toggle, const char* key) {
        toggle->SetOn(StoredSettings().Int(key) == 1);
        toggle->onChange.Add({this, [key](bool on) { StoredSettings().Set(key, int(on)); }});
    }

    void OnEditorNameExit(const std::string& name) {
        LogHelp::LogDebug(LogLabel::Editor, "Name:{}", name);
        StoredSettings().Set(NameKey, name);
    }

    void ShowABTestGroup() {
        constexpr const char* Names[] = {"None", "A", "B"};
        const size_t group = size_t(Groups().TestLevel);
        _group->SetText(fmt::format("ABTest: {} ", group < std::size(Names) ? Names[group] : "Unknow"));
    }

    void Enter(const char* scene) {
        if (!std::exchange(_isClick, true)) SceneLoading(scene).Activate();
    }

    Part<TextInput> _nameExitInput{this, "SetResolutionBg/InputName"};
    Part<Toggle> _synToggle{this, "SetResolutionBg/Toggle"}, _closeAdsToggle{this, "SetResolutionBg/CloseAds"};
    Part<Text> _group{this, "SetResolutionBg/ABtestGroup"};
    bool _isClick = false;
};

// Logs the order of a component's lifecycle hooks.
class TestSplash final : public Component {
public:
    void OnStart() override { LogDebug("TestSplash.Start"); }
    void OnEnable() override { LogDebug("TestSplash.OnEnable"); }
    void OnDisable() override { LogDebug("TestSplash.OnDisable"); }
    void OnDestroy() override { LogDebug("TestSplash.OnDestroy"); }
};

const Registered<TestSplash> TestSplashClass("TestSplash");
const Registered<TestChoice> TestChoiceClass("TestChoice");
const Operation<TestChoice> TestChoiceOperations[] = {{"OnEnterGame", &TestChoice::OnEnterGame},
                                                      {"OnEnterEditor", &TestChoice::OnEnterEditor},
                                                      {"OnEnterBuildEditor", &TestChoice::OnEnterBuildEditor},
                                                      {"OnChangeABTest", &TestChoice::OnChangeABTest}};

}  // namespace
