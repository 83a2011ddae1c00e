// Popup that shows the level's goal at its start. The attempt counts from the moment it opens.
#include "assets/sound_base.h"
#include "board/model.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "level/main_game.h"
#include "level/run/game_data_mgr.h"
#include "level_ui/role_controller.h"
#include "scenes/level_controller.h"
#include "ui/popups/ui_mgr.h"

namespace {

constexpr double ShownSeconds = 2;

class StartGameAimView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        SetAnyClick(true);
    }
    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        const std::string key = Mode().goalText;
        _title->SetKey(key);
        _tip->SetKey(key + "_target");
        LevelController::ShowTarget(*_target.Get());
        // Other popups show the goal's name below the picture. Here it is on the ribbon, so the picture is larger.
        if (_target->node->Find("title")->IsOn()) _target->node->SetScale(1.25f);
        SoundBase::Play("game_show_goal");
        GameDataMgr::Instance().OnPlay();
        _isShown = true;
        Run(QuitClick());
    }

    void OnDisable() override {  // also called when it is cached after preloading
        if (!std::exchange(_isShown, false) || !MainGame::Instance) return;
        MainGame::Instance->GameStartViewClose();
        RoleController::InitRole();
    }

private:
    Routine QuitClick() {
        co_await Seconds(ShownSeconds);
        OnQuitClick();
    }
    void OnQuitClick() {
        if (UIMgr::Instance->GetTopView().Get() == this) UIMgr::Instance->CloseTopView(false);
    }

    Part<Text> _title{this, "Title/Text"}, _tip{this, "Tip"};
    Part<Image> _target{this, "Target"};
    bool _isShown = false;
};

const Registered<StartGameAimView> StartGameAimViewClass("StartGameAimView");

}  // namespace
