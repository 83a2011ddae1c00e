// Leave the level? It tells what that would cost.
#include "core/log_help.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/saves/data_manager.h"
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
        _leave.ViewStart(
            {_frame->Find("Collect"), _frame->Find("Normal"), _frame->Find("Race"), _frame->Find("WinStreak")});
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        const bool isEndless = DataManager::Get<UserModule>().HasInfiniteEnergy();
        _frame->Find("Normal/Unlimited")->SetOn(isEndless);
        _frame->Find("Normal/Text")->SetOn(!isEndless);
        _frame->Find("Normal/Content")->Get<Text>()->SetKey(isEndless ? "^lost_life_unlimited" : "^lost_life");
    }

    void OnBeforeRecycle() override { _leave.ResetView(); }

private:
    void OnQuitClick() {
        GameDataMgr& run = GameDataMgr::Instance();
        LogHelp::LogDebug(LogLabel::System, "OnQuitClick!!!!");
        if (run.IsStartPaly && _leave.Retain()) return;
        UIMgr::Instance->DealViewAndMask(ResMgr::Instance->PopViewStack(), true);
        LogHelp::LogDebug(LogLabel::Umeng, "{}", run.IsStartPaly ? "LevelFailed" : "LevelExit");
        if (!run.IsStartPaly) return LoadingMgr::LoadMain();
        run.OnLeave(TALevelEndStatus::Exit);
        LeaveLostLevel();
    }

    Part<Node> _frame{this, "FrameImage"};
    LeaveLevelController _leave;
};

const Registered<QuitLevelView> QuitLevelViewClass("QuitLevelView");

}  // namespace
