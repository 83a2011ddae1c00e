// Popup that says a newer version is available in the store.
#include "engine/base/log.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "foundation/application_helper.h"
#include "foundation/tables/global_conf.h"
#include "foundation/tables/global_config.h"
#include "ui/popups/base_view.h"

namespace {

class VersionUpdateTipView final : public BaseView {
public:
    bool IsAllowBlankClick() const override { return false; }
    bool IsNeedStopEventSystem() const override { return false; }
    void StartInit() override {
        BaseView::StartInit();
        // The button is wired before the picture is looked up, so it works even when one of the
        // early returns below is taken. A press opens the store and closes the popup in one go.
        InitButton("UpdateBtn", [this] {
            ApplicationHelper::ShowStoreRate();
            OnCloseClicked();
        });
        const std::string room = GlobalConf::GetString(GlobalConfig::VersionUpdateTipBg);
        // With no room configured, the picture already on the node stays.
        if (room.empty()) return;
        const std::string key = "AreaSmall/" + room + ".bytes";
        // Checked before SetPicture, so a room name without a matching file leaves a log line and
        // an unchanged picture.
        if (!Picture::Exists(key)) return LogError("NewRoomBg Is NULL!!!");
        _newRoomBg->SetPicture(key);
    }

private:
    Part<Image> _newRoomBg{this, "NewRoomBg"};
};
const Registered<VersionUpdateTipView> VersionUpdateTipViewClass("VersionUpdateTipView");

}  // namespace
