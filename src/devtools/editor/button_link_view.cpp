// Level editor panel that clears all button links.
#include "core/event_bus.h"
#include "devtools/editor/chess_editor.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/ui/button.h"

namespace {

// Clicking _closeBtn removes the links and hides the panel; _saveBtn only hides it.
class ButtonLinkView final : public Component {
public:
    void OnStart() override {
        _closeBtn->onClick.Add({this, &ButtonLinkView::ClearLink});
        _saveBtn->onClick.Add({this, &ButtonLinkView::Cancel});
    }

private:
    void ClearLink() {
        ChessEditor::Instance->Board().links.ClearLink();
        // Saved right after clearing, so that the level loses the links too. The events follow, so
        // their listeners find the chains already gone.
        ChessEditor::Instance->SaveConf();
        EnumEvent::Dispatch(EventDefine::EditorClearCellLink);
        EnumEvent::Dispatch(EventDefine::EditorButtonLink);
        node->SetOn(false);
    }
    void Cancel() { node->SetOn(false); }

    Part<Button> _closeBtn{this, "Close"}, _saveBtn{this, "Save"};
};
const Registered<ButtonLinkView> ButtonLinkViewClass("ButtonLinkView");

}  // namespace
