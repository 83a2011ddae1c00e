// The next area is ready: what it looks like, and the way there.
#include "assets/sound_base.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "home/area_conf.h"
#include "home/area_module.h"
#include "home/room_loader.h"
#include "ui/base_view.h"

namespace {

// Presents the area that follows the player's current one and has Rooms prepare its room while the
// popup is open. The button closes the popup before it unlocks the area; from then on
// Rooms::Current can take over the prepared loader instead of making a new one.
class UnlockView final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        InitButton("UnlockBtn", [this] {
            OnCloseClicked();
            DataManager::Get<AreaModule>().UnlockNewArea();
            SoundBase::Play("build_unlock");
        });
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        const AreaBaseConf* next = ConfigMgr::Get<AreaConf>().Find(DataManager::Get<AreaModule>().Id + 1);
        // In the last area nothing is prepared, and the name and picture stay as they were.
        if (!next) return;
        Rooms::Instance().PrepareNextRoom();
        _areaName->SetKey("^" + next->AreaName);
        _smallImage->SetPicture("AreaSmall/" + next->EmtpySmall);
    }

private:
    Part<Text> _areaName{this, "FrameImage/AreaName"};
    Part<Image> _smallImage{this, "FrameImage/SmallImage"};
};

const Registered<UnlockView> UnlockViewClass("UnlockView");

}  // namespace
