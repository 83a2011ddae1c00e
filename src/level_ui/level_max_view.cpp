// Popup after the last level or the last room: offers an app update if there is one, else says "coming soon".
#include "core/platform_facts.h"
#include "core/vl_version.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/application_helper.h"
#include "foundation/remote_config/fire_base_helper.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/level_conf_mgr.h"
#include "ui/popups/ui_mgr.h"

namespace {

bool IsHaveUpdate() {
    const std::string latest = FireBaseHelper::Instance().GetStringValue(RemoteAppInfo::LastestVersion);
    return !latest.empty() && VLVersion(latest).HigherThanTwo(VLVersion(Platform().version));
}

class LevelMaxView final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        const bool hasUpdate = IsHaveUpdate();
        _updateBtn->SetOn(hasUpdate);
        _quitBtn->SetOn(!hasUpdate);
        _title->SetKey(hasUpdate ? "^new_levels!" : "^coming_soon");
        InitButton("Quit", [] { UIMgr::Instance->CloseTopView(true); });
        InitButton("Update", [] {
            ApplicationHelper::ShowStoreRate();
            UIMgr::Instance->CloseTopView(true);
        });
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        const bool isPast = LevelConfMgr::IsLevelMax(User().Level);
        _text->SetKey(isPast ? "^level_max_text" : "^areas_more");
    }

private:
    Part<Node> _updateBtn{this, "Update"}, _quitBtn{this, "Quit"};
    Part<Text> _title{this, "Title/SkillName"}, _text{this, "Quit/Text"};
};

const Registered<LevelMaxView> LevelMaxViewClass("LevelMaxView");

}  // namespace
