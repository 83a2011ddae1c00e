// Where the player writes a name.
#include "core/event_bus.h"
#include "core/log_help.h"
#include "engine/base/utf8.h"
#include "engine/scene/registered.h"
#include "engine/text/unicode.h"
#include "engine/ui/text_input.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/user_module.h"
#include "ui/popups/base_view.h"

namespace {

// Runs of white space become one space, and none stands in front.
std::string GetStrFields(const std::string& words) {
    std::string kept;
    for (size_t at = 0; at < words.size();) {
        const std::string_view letter = CharAt(words, at);
        if (!IsWhiteSpace(NextChar(words, at))) {
            kept += letter;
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
        _input->SetWords(DataManager::Get<UserModule>().GetPlayerName());
        _input->onChange.Add({this, &NameView::OnEnteringName});
        _input->onEndEdit.Add({this, &NameView::OnEditorNameExit});
        SwitchSaveBtn();
    }

private:
    void OnEditorNameExit(const std::string& words) {
        LogHelp::LogDebug(LogLabel::System, "Finish Editor, PlayerName: {}", words);
    }

    void OnEnteringName(const std::string& words) {
        const std::string kept = GetStrFields(words);
        if (kept != words) _input->SetWords(kept);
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
        DataManager::Get<UserModule>().SetPlayerName(name);
        EnumEvent::Dispatch(EventDefine::PlayerNameChange);
        OnCloseClicked();
    }

    Part<TextInput> _input{this, "InputName"};
    Part<Node> _saveBtn{this, "SaveBtn"}, _grayBtn{this, "GrayBtn"};
};

const Registered<NameView> NameViewClass("NameView");

}  // namespace
