// Root of the level's HUD: handles the pause button, and hides it and the boosters when the level is won.
#include "board/board_hosts.h"
#include "board/game_type.h"
#include "engine/scene/operation.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/ui/button.h"
#include "foundation/cache.h"
#include "foundation/saves/user_module.h"
#include "level/main_game.h"
#include "tutorial/guide_define.h"
#include "ui/popups/ui_mgr.h"

namespace {

class GameUIView final : public Component {
public:
    void OnStart() override {
        _pause->node->SetOn(Cache.IsPlayTest || User().Level != 1);
        _pause->onClick.Add({this, &GameUIView::OnPasueBtnClicked});
        MainGame::Instance->OnVictory.Add({this, &GameUIView::VictoryHideItemSkill});
    }

    // Ends the tutorial, and keeps it off in all further levels until the game is restarted.
    void CloseGuide() {
        GuideDefine::IsGuideOpen = false;
        UIMgr::Instance->IsShowGuideView();
    }

private:
    void OnPasueBtnClicked() {
        if (!GameTypeMgr::Instance().StateIsPlayGame() || Host().IsHaveGuide()) return;
        UIMgr::Instance->PopView("PasueView2", PopType::Normal, PopupStyle::None);
    }
    void VictoryHideItemSkill() {
        _skills->SetOn(false);
        _pause->node->Parent()->SetOn(false);
    }

    Part<Button> _pause{this, "Bottom/Pasue/Button"};
    Part<Node> _skills{this, "BottomImg/SkillPanel"};
};

const Registered<GameUIView> GameUIViewClass("GameUIView");
const Operation<GameUIView> CloseGuide("CloseGuide", &GameUIView::CloseGuide);

}  // namespace
