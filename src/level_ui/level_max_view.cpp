// The last level is won: a newer version brings more, or we are still at it.
#include "core/platform_facts.h"
#include "core/vl_version.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/application_helper.h"
#include "foundation/fire_base_helper.h"
#include "ui/ui_mgr.h"

namespace {

bool IsHaveUpdate() {
    const std::string latest = FireBaseHelper::Instance().GetStringValue("appinfo_lastest_version");
    return !latest.empty() && VLVersion(latest).HigherThanTwo(VLVersion(Platform().version));
}

class LevelMaxView final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        const bool hasUpdate = IsHaveUpdate();
        _title->SetKey(hasUpdate ? "^new_levels!" : "^coming_soon");
        node->Find("Update")->SetOn(hasUpdate);
        node->Find("Quit")->SetOn(!hasUpdate);
        InitButton("Quit", [] { UIMgr::Instance->CloseTopView(true); });
        InitButton("Update", [] {
            ApplicationHelper::ShowStoreRate();
            UIMgr::Instance->CloseTopView(true);
        });
    }

private:
    Part<Text> _title{this, "Title/SkillName"};
};

const Registered<LevelMaxView> LevelMaxViewClass("LevelMaxView");

}  // namespace
