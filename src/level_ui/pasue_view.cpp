// Pause menu: toggles for sound, music and the girl, and the button that quits to the home.
#include "core/log_help.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/setting_data.h"
#include "foundation/saves/user_module.h"
#include "level/main_game.h"
#include "level/run/game_data_mgr.h"
#include "scenes/loading_mgr.h"
#include "ui/popups/ui_mgr.h"

namespace {

struct Switch {
    const char *button, *off;
    bool SettingFields::*flag;
    void (SettingData::*set)(bool on);
};
constexpr Switch Switches[] = {
    {"Bottom/Sound", "Bottom/Sound/SoundOff", &SettingFields::SoundFlag, &SettingData::SoundOnOff},
    {"Bottom/Music", "Bottom/Music/MusicOff", &SettingFields::MusicFlag, &SettingData::MusicOnOff},
    {"Bottom/Role", "Bottom/Role/RoleOff", &SettingFields::RoleFlag, &SettingData::RoleOnOff}};

class PasueView final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        const int longer = int(MainGame::GameBottomHeight()) - 150;
        _bottom->node->SetAt(_bottom->node->At() + Point{0, float(longer / 4)});
        InitButton("Bottom/Pasue", [this] { OnCloseClicked(); });
        InitButton("Bottom/Home", [this] { OnHomeClick(); });
        for (const Switch& one : Switches) {
            for (const char* button : {one.button, one.off}) {
                InitButton(button, [this, &one] {
                    (Setting().*one.set)(!(Setting().*one.flag));
                    ShowSwitches();
                });
            }
        }
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        _isClosing = false;
        ShowSwitches();
        _bottom->Play("ShowPasueView");
    }

    // Plays the close clip, whose last event closes the popup.
    void OnCloseClicked() override {
        if (std::exchange(_isClosing, true)) return;
        FadeMask(0, 0.2);
        _bottom->Play("ClosePasueView");
    }
    void OnPlayBackEnd() {
        if (_isClosing) UIMgr::Instance->DestoryTopView(true);
    }

private:
    void ShowSwitches() {
        for (const Switch& one : Switches) node->Find(one.off)->SetOn(!(Setting().*one.flag));
    }

    void OnHomeClick() {
        if (GameDataMgr::Instance().IsStartPaly) {
            UIMgr::Instance->PopView("QuitLevel", PopType::CloseParent, PopupStyle::Bounce);
            return;
        }
        UserModule::ClearCacheWinNum();
        LogHelp::LogDebug(LogLabel::Umeng, "LevelExit");
        LoadingMgr::LoadMain();
    }

    Part<Animator> _bottom{this, "Bottom"};
    bool _isClosing = false;
};

// Forwards clip events from the animated panel to the popup.
class PasueAniEvent final : public Component {
public:
    void OnPlayBackEnd() { node->GetAbove<PasueView>()->OnPlayBackEnd(); }
};

const Registered<PasueView> PasueViewClass("PasueView");
const Registered<PasueAniEvent> PasueAniEventClass("PasueAniEvent");
const Operation<PasueAniEvent> OnPlayBackEnd("OnPlayBackEnd", &PasueAniEvent::OnPlayBackEnd);

}  // namespace
