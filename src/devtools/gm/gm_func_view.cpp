// The general GM (developer) panel: A/B groups, launcher type, log upload.
#include "devtools/gm/gm_panel.h"
#include "engine/platform/settings.h"
#include "engine/scene/registered.h"
#include "events/collect/collect_act_module.h"
#include "foundation/saves/user_module.h"

namespace {

constexpr const char* Launcher = "vl:launcher";

int GetLauncherType() {
    return StoredSettings().Int(Launcher);
}

const char* LauncherText() {
    return GetLauncherType() == 2 ? "发射器B" : "发射器A";
}

// Moves the player to the other of two A/B groups. Does nothing if they are in neither.
template <class Group>
void Swap(Group& group, Group one, Group other) {
    if (group == one || group == other) {
        group = group == one ? other : one;
        User().Save();
    }
    CloseGmPanel();
}

ABTestData& Groups() {
    return User().ABTestData;
}

void OnChangeABTest() {
    Swap(Groups().TestLevel, ABTestLevel::LevelA_Default, ABTestLevel::LevelB_New);
}

void OnChangeABTag() {
    Swap(Groups().TestTag, ABTestTag::SliceLauncher_Close, ABTestTag::SliceLauncher_Open);
}

void OnCollectClear() {
    CollectEvent().Clear();
    CloseGmPanel();
}

class GmFuncView final : public GmPanel {
public:
    void StartInit() override {
        GmPanel::StartInit();
        _launcher = AddButton({LauncherText(), [this] { OnLauncherType(); }});
    }

private:
    std::vector<GmButton> InitButtonList() override {
        return {{"关卡AB切换", OnChangeABTest},
                {"收集清空", OnCollectClear},
                {"上传运行日志", OnUpLog},
                {"功能AB切换", OnChangeABTag}};
    }

    void OnLauncherType() {
        StoredSettings().Set(Launcher, GetLauncherType() == 2 ? 1 : 2);
        _launcher->SetText(LauncherText());
    }

    Ref<Text> _launcher;
};
const Registered<GmFuncView> GmFuncViewClass("GmFuncView");

class GmFuncSkillConfView final : public GmPanel {};
const Registered<GmFuncSkillConfView> GmFuncSkillConfViewClass("GmFuncSkillConfView");

}  // namespace
