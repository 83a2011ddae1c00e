// Panels about the level as a whole: its links go, or it comes back from somewhere.
#include "core/event_bus.h"
#include "devtools/editor/chess_editor.h"
#include "devtools/editor/level_editor.h"
#include "engine/platform/settings.h"
#include "engine/scene/registered.h"
#include "engine/ui/button.h"
#include "engine/ui/toggle.h"

namespace {

class ButtonLinkView final : public Component {
public:
    void OnStart() override {
        _closeBtn->onClick.Add({this, &ButtonLinkView::ClearLink});
        _saveBtn->onClick.Add({this, &ButtonLinkView::Cancel});
    }

private:
    void ClearLink() {
        ChessEditor::Instance->Board().links.Clear();
        ChessEditor::Instance->SaveConf();
        EnumEvent::Dispatch(EventDefine::EditorClearCellLink);
        EnumEvent::Dispatch(EventDefine::EditorButtonLink);
        node->SetOn(false);
    }
    void Cancel() { node->SetOn(false); }

    Part<Button> _closeBtn{this, "Close"}, _saveBtn{this, "Save"};
};

class RevertView final : public Component {
public:
    void OnStart() override {
        const auto bind = [this](const char* button, std::function<void()> call) {
            node->Find(button)->Get<Button>()->onClick.Add({this, std::move(call)});
        };
        bind("CloseBtn", [this] { node->SetOn(false); });
        bind("LocalButton", [] { LevelEditor::Instance->RestoreLevelData(); });
        bind("LocalButtonB", [] { LevelEditor::Instance->RestoreLevelB(); });
        bind("ServerButton", [this] { OnServerClicked(); });
        _nameInput->SetWords(StoredSettings().Text(Key));
    }

private:
    static constexpr const char* Key = "RevertName";

    void OnServerClicked() {
        const std::string folder = _nameInput->Words();
        if (folder.empty()) {
            _placeholder->fields.color = Color{1, 0, 0};
        } else {
            StoredSettings().Set(Key, folder);
            LevelEditor::Instance->RestoreFromServer(_toggle->IsOn(), folder);
        }
    }

    Part<Input> _nameInput{this, "InputField"};
    Part<Text> _placeholder{this, "InputField/Placeholder"};
    Part<Toggle> _toggle{this, "Toggle"};
};

const Registered<ButtonLinkView> ButtonLinkViewClass("ButtonLinkView");
const Registered<RevertView> RevertViewClass("RevertView");

}  // namespace
