// Level editor panel that restores the level from its packaged A or B version, or from the file server.
#include "devtools/editor/level_editor.h"
#include "engine/platform/settings.h"
#include "engine/scene/part.h"
#include "engine/scene/registered.h"
#include "engine/ui/button.h"
#include "engine/ui/toggle.h"

namespace {

// Only collects the choice: LevelEditor loads the level, refuses a bad one and reloads the scene
// after a successful restore. A failed one leaves the panel open for another try.
class RevertView final : public Component {
public:
    void OnStart() override {
        _closeBtn->onClick.Add({this, &RevertView::OnCloseClicked});
        _localBtn->onClick.Add({this, &RevertView::OnLocalClicked});
        _localBBtn->onClick.Add({this, &RevertView::OnLocalBClicked});
        _serverBtn->onClick.Add({this, &RevertView::OnServerClicked});
        // The name comes from the stored settings, so it survives the scene reload that follows a
        // restore.
        _nameInput->SetWords(StoredSettings().Text(Key));
    }

private:
    // Used for both reading and writing the folder name, which keeps the two in step.
    static constexpr const char* Key = "RevertName";

    void OnCloseClicked() { node->SetOn(false); }
    void OnLocalClicked() { LevelEditor::Instance->RestoreLevelData(); }
    void OnLocalBClicked() { LevelEditor::Instance->RestoreLevelB(); }
    void OnServerClicked() {
        const std::string folder = _nameInput->Words();
        if (folder.empty()) {
            // An empty name ends here with the hint in red, and the stored name is kept.
            _placeholder->fields.color = Color{1, 0, 0};
        } else {
            StoredSettings().Set(Key, folder);
            // The toggle is read at the moment of the click and goes along as isServer.
            LevelEditor::Instance->RestoreFromServer(_toggle->IsOn(), folder);
        }
    }

    Part<Button> _closeBtn{this, "CloseBtn"}, _localBtn{this, "LocalButton"}, _localBBtn{this, "LocalButtonB"},
        _serverBtn{this, "ServerButton"};
    Part<TextInput> _nameInput{this, "InputField"};
    Part<Text> _placeholder{this, "InputField/Placeholder"};
    Part<Toggle> _toggle{this, "Toggle"};
};
const Registered<RevertView> RevertViewClass("RevertView");

}  // namespace
