// Panels about the level as a whole: its links go, or it comes back from somewhere.
#include "devtools/editor/level_editor.h"
#include "engine/platform/settings.h"
#include "engine/scene/registered.h"
#include "engine/ui/button.h"
#include "engine/ui/toggle.h"

namespace {

class ButtonLinkView final : public Component {
public:
    void OnStart() override {
        node->Find("Close")->Get<Button>()->onClick.Add({this, [this] {
                                                             LevelEditor::Instance->board.links.Clear();
                                                             LevelEditor::Instance->SaveBoard();
                                                             node->SetOn(false);
                                                         }});
        node->Find("Save")->Get<Button>()->onClick.Add({this, [this] { node->SetOn(false); }});
    }
};

class RevertView final : public Component {
public:
    void OnStart() override {
        const auto bind = [this](const char* button, std::function<void()> call) {
            node->Find(button)->Get<Button>()->onClick.Add({this, std::move(call)});
        };
        bind("CloseBtn", [this] { node->SetOn(false); });
        bind("LocalButton", [] { LevelEditor::Instance->RestoreLevel(false); });
        bind("LocalButtonB", [] { LevelEditor::Instance->RestoreLevel(true); });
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
