// Confirmation popup for quitting a level; shows what the player would lose.
#include "board/game_type.h"
#include "core/log_help.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/saves/user_module.h"
#include "level/run/game_data_mgr.h"
#include "level_ui/leave_level.h"
#include "scenes/loading_mgr.h"
#include "ui/popups/ui_mgr.h"

namespace {

class QuitLevelView final : public BaseView {
public:
    bool IsAllowBlankClick() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        InitButton("Quit", [this] { OnQuitClick(); });
        _leave.ViewStart({_collect, _normal, _race, _winStreak});
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        const bool isEndless = User().HasInfiniteEnergy();
        _unlimited->SetOn(isEndless);
        _lifeCost->SetOn(!isEndless);
        _content->SetKey(isEndless ? "^lost_life_unlimited" : "^lost_life");
    }

    void OnBeforeRecycle() override { _leave.ResetView(); }

private:
    void OnQuitClick() {
        GameDataMgr& attempt = GameDataMgr::Instance();
        LogHelp::LogDebug(LogLabel::System, "OnQuitClick!!!!");
        if (attempt.IsStartPaly && _leave.Retain()) return;
        LogHelp::LogDebug(LogLabel::Umeng, "{}", attempt.IsStartPaly ? "LevelFailed" : "LevelExit");
        if (!attempt.IsStartPaly) return LoadingMgr::LoadMain();
        UIMgr::Instance->DealViewAndMask(ViewStack::Instance().PopViewStack(), true);
        // No popup covers the board for a moment after an interstitial ad, and a tap would fire a shot.
        GameTypeMgr::Instance().SetGameState(GameState::GameFail);
        attempt.OnLeave(TALevelEndStatus::Exit);
        LeaveLostLevel();
    }

    Part<Node> _collect{this, "FrameImage/Collect"}, _normal{this, "FrameImage/Normal"};
    Part<Node> _race{this, "FrameImage/Race"}, _winStreak{this, "FrameImage/WinStreak"};
    Part<Node> _unlimited{this, "FrameImage/Normal/Unlimited"}, _lifeCost{this, "FrameImage/Normal/Text"};
    Part<Text> _content{this, "FrameImage/Normal/Content"};
    LeaveLevelController _leave;
};

const Registered<QuitLevelView> QuitLevelViewClass("QuitLevelView");

}  // namespace
