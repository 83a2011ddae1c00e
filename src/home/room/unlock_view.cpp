// Popup that unlocks the next area, with its name and thumbnail.
#include "assets/sound_base.h"
#include "assets/webp_async_loader.h"
#include "core/log_help.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/tables/config_mgr.h"
#include "home/main_loader.h"
#include "home/room/area_conf.h"
#include "home/room/area_module.h"
#include "home/room/area_task_ctrl.h"
#include "home/room/build_show.h"
#include "ui/popups/base_view.h"

namespace {

// Looks up the area after the player's current one, fills in its name and picture, and starts
// preparing its room while the popup is still open. StartInit binds the button; ReinvokeInOnEnable
// looks the area up anew. A click closes the popup, then unlocks the area and plays the sound.
class UnlockView final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        InitButton("UnlockBtn", [this] { OnUnlockClick(); });
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        MainLoader::Instance().InstantiateGroup.TryPrepare(BuildShow::StartSparks);
        const auto& areas = ConfigMgr::Get<AreaConf>();
        int id = AreaProgress().Id + 1;
        if (areas.Find(id)) {
            MainLoader::Instance().PrepareNextRoom(id);
        } else {
            // Past the last area there is no next entry. With areas 1 to 12 and the player in 12,
            // id 13 isn't found and becomes 12, so the last area is shown and no room is prepared.
            id = areas.Count();
        }
        LogHelp::LogDebug(LogLabel::System, "newAreaId: {}", id);
        const AreaBaseConf* next = areas.Find(id);
        // An empty table gives a count of 0, so the fallback can miss as well.
        if (!next) return;
        SetNewAreaName(next->AreaName);
        SetNewAreaImage(AreaTaskCtrl::GetEmptyThumbnail(id));
    }

private:
    void SetNewAreaName(const std::string& areaName) { _areaName->SetKey("^" + areaName); }
    void SetNewAreaImage(const std::string& key) {
        _smallImage->SetPicture(WebpAsyncLoader::Instance().GetOrWaitLoad(key));
    }

    void OnUnlockClick() {
        OnCloseClicked();
        AreaProgress().UnlockNewArea();
        SoundBase::Play("build_unlock");
    }

    Part<Text> _areaName{this, "FrameImage/AreaName"};
    Part<Image> _smallImage{this, "FrameImage/SmallImage"};
};

const Registered<UnlockView> UnlockViewClass("UnlockView");

}  // namespace
