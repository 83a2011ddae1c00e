// Popup for entering the player's name.
#include "core/event_bus.h"
#include "core/log_help.h"
#include "engine/base/utf8.h"
#include "engine/scene/registered.h"
#include "engine/text/unicode.h"
#include "engine/ui/text_input.h"
#include "foundation/saves/user_module.h"
#include "ui/popups/base_view.h"

namespace {

// Collapses white space to single spaces and trims it at the start.
std::string GetStrFields(const std::string& text) {
    std::string kept;
    for (size_t at = 0; at < text.size();) {
        const std::string_view character = CharAt(text, at);
        if (!IsWhiteSpace(NextChar(text, at))) {
            kept += character;
        } else if (!kept.empty() && kept.back() != ' ') {
            kept += ' ';
        }
    }
    return kept;
}

class NameView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        InitButton("SaveBtn", [this] { OnSaveBtnClick(); });
        _input->SetWords(User().GetPlayerName());
        _input->onChange.Add({this, &NameView::OnEnteringName});
        _input->onEndEdit.Add({this, &NameView::OnEditorNameExit});
        SwitchSaveBtn();
    }

private:
    void OnEditorNameExit(const std::string& text) {
        LogHelp::LogDebug(LogLabel::System, "Finish Editor, PlayerName: {}", text);
    }

    void OnEnteringName(const std::string& text) {
        const std::string kept = GetStrFields(text);
        if (kept != text) _input->SetWords(kept);
        SwitchSaveBtn();
    }
    void SwitchSaveBtn() {
        _saveBtn->SetOn(!_input->Words().empty());
        _grayBtn->SetOn(_input->Words().empty());
    }
    void OnSaveBtnClick() {
        std::string name = GetStrFields(_input->Words());
        if (name.empty()) return;
        LogHelp::LogDebug(LogLabel::System, "SaveName!!!");
        if (name.back() == ' ') name.pop_back();
        User().SetPlayerName(name);
        EnumEvent::Dispatch(EventDefine::PlayerNameChange);
        OnCloseClicked();
    }

    Part<TextInput> _input{this, "InputName"};
    Part<Node> _saveBtn{this, "SaveBtn"}, _grayBtn{this, "GrayBtn"};
};

const Registered<NameView> NameViewClass("NameView");

}  // namespace
