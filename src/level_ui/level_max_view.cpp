// The last level is won, or the last room is built: a newer version brings more, or we are still at it.
#include "core/platform_facts.h"
#include "core/vl_version.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/application_helper.h"
#include "foundation/remote_config/fire_base_helper.h"
#include "foundation/saves/data_manager.h"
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
        node->Find("Update")->SetOn(hasUpdate);
        node->Find("Quit")->SetOn(!hasUpdate);
        _title->SetKey(hasUpdate ? "^new_levels!" : "^coming_soon");
        InitButton("Quit", [] { UIMgr::Instance->CloseTopView(true); });
        InitButton("Update", [] {
            ApplicationHelper::ShowStoreRate();
            UIMgr::Instance->CloseTopView(true);
        });
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        const bool isPast = LevelConfMgr::IsLevelMax(DataManager::Get<UserModule>().Level);
        _text->SetKey(isPast ? "^level_max_text" : "^areas_more");
    }

private:
    Part<Text> _title{this, "Title/SkillName"}, _text{this, "Quit/Text"};
};

const Registered<LevelMaxView> LevelMaxViewClass("LevelMaxView");

}  // namespace
