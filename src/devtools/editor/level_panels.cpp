// Panels about the level as a whole: its links go, or it comes back from somewhere.
#include "core/event_bus.h"
#include "devtools/editor/chess_editor.h"
#include "devtools/editor/level_editor.h"
#include "engine/platform/settings.h"
#include "engine/scene/registered.h"
#include "engine/ui/button.h"
#include "engine/ui/toggle.h"

namespace {

// Works on the links of the board that ChessEditor holds, so it keeps no state of its own.
class ButtonLinkView final : public Component {
public:
    void OnStart() override {
        _closeBtn->onClick.Add({this, &ButtonLinkView::ClearLink});
        _saveBtn->onClick.Add({this, &ButtonLinkView::Cancel});
    }

private:
    void ClearLink() {
        // The links are cleared on the board first, then saved with it. The events follow last, so
        // listeners find a board without links.
        ChessEditor::Instance->Board().links.ClearLink();
        ChessEditor::Instance->SaveConf();
        EnumEvent::Dispatch(EventDefine::EditorClearCellLink);
        EnumEvent::Dispatch(EventDefine::EditorButtonLink);
        node->SetOn(false);
    }
    // Hides the panel and leaves the links as they are.
    void Cancel() { node->SetOn(false); }

    Part<Button> _closeBtn{this, "Close"}, _saveBtn{this, "Save"};
};

// Passes each choice on to LevelEditor. A successful restore reloads the editor scene, so the
// panel isn't closed here.
class RevertView final : public Component {
public:
    void OnStart() override {
        _closeBtn->onClick.Add({this, &RevertView::OnCloseClicked});
        _localBtn->onClick.Add({this, &RevertView::OnLocalClicked});
        _localBBtn->onClick.Add({this, &RevertView::OnLocalBClicked});
        _serverBtn->onClick.Add({this, &RevertView::OnServerClicked});
        // Brings back the folder name last used for a server restore.
        _nameInput->SetWords(StoredSettings().Text(Key));
    }

private:
    static constexpr const char* Key = "RevertName";

    void OnCloseClicked() { node->SetOn(false); }
    void OnLocalClicked() { LevelEditor::Instance->RestoreLevelData(); }
    void OnLocalBClicked() { LevelEditor::Instance->RestoreLevelB(); }
    void OnServerClicked() {
        const std::string folder = _nameInput->Words();
        // Without a folder no request is sent. The placeholder, visible while the field is empty,
        // turns red to ask for one.
        if (folder.empty()) {
            _placeholder->fields.color = Color{1, 0, 0};
        } else {
            // Stored before the request, so the name is remembered even if the restore fails.
            StoredSettings().Set(Key, folder);
            LevelEditor::Instance->RestoreFromServer(_toggle->IsOn(), folder);
        }
    }

    Part<Button> _closeBtn{this, "CloseBtn"}, _localBtn{this, "LocalButton"}, _localBBtn{this, "LocalButtonB"},
        _serverBtn{this, "ServerButton"};
    Part<TextInput> _nameInput{this, "InputField"};
    Part<Text> _placeholder{this, "InputField/Placeholder"};
    Part<Toggle> _toggle{this, "Toggle"};
};

const Registered<ButtonLinkView> ButtonLinkViewClass("ButtonLinkView");
const Registered<RevertView> RevertViewClass("RevertView");

}  // namespace
