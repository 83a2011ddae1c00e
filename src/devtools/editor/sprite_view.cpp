// Level editor panel for the balls that fairies fly to.
#include "core/log_help.h"
#include "devtools/editor/ball_brush.h"
#include "devtools/editor/ball_panel.h"
#include "devtools/editor/cell_editor.h"
#include "engine/scene/registered.h"
#include "engine/ui/button.h"

namespace {

class SpriteView final : public BallPanel {
public:
    void OnStart() override {
        _closeBtn->onClick.Add({this, &SpriteView::JudgeToClose});
        // Each change of the ball line is saved immediately, so closing the panel has nothing left
        // to save.
        StoreOn(EventDefine::EditorSpriteBallChange, {this, &SpriteView::Save});
    }
    void OnEnable() override {
        InitSpriteBalls();
        BrushView::Instance->InitSpritePanelBall();
    }

private:
    void InitSpriteBalls() {
        LogHelp::LogDebug(LogLabel::Editor, "InitSpriteBalls");
        _spriteLine->SetBalls(Root().Config().SpriteBallsId);
        // The kinds are derived again from the ids in memory. Nothing is saved until the next
        // edit.
        if (!Root().Config().SpriteBallsId.empty()) Root().SpriteIdToType();
    }
    void Save() {
        LogHelp::LogDebug(LogLabel::Editor, "Register EditorSpriteBall");
        Root().UpdateConf([this](LevelConf& level) {
            // The ids must be stored first, since the kinds are derived from them. Both happen
            // inside the change, so one save covers them.
            level.SpriteBallsId = _spriteLine->GetSpriteBalls();
            Root().SpriteIdToType();
        });
        // Any change takes the warning away, even if the line is still incomplete. Closing checks
        // again.
        _tips->SetOn(false);
        Root().ChangeSpriteBtnState();
    }
    void JudgeToClose() {
        // Closes with 0 or 10 balls. With 7, for example, the panel stays open and shows its tip.
        if (Root().IsAllowToClose()) return node->SetOn(false);
        LogHelp::LogDebug(LogLabel::Editor, "SpriteBall No Config");
        Root().ShowWarning();
    }

    Part<SpriteLineEditor> _spriteLine{this, "SpriteBallLine"};
    Part<Node> _tips{this, "Tips"};
    Part<Button> _closeBtn{this, "Close"};
};
const Registered<SpriteView> SpriteViewClass("SpriteView");

}  // namespace
