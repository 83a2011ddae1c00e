// Where the player writes a name.
#include "core/event_bus.h"
#include "engine/scene/registered.h"
#include "engine/ui/input.h"
#include "foundation/data_manager.h"
#include "foundation/user_module.h"
#include "ui/base_view.h"

namespace {

// Letters that fonts and other players' devices can't be trusted with: emoji, dingbats, private ones.
bool IsRefused(char32_t letter) {
    return letter > 0xFFFF || (letter >= 0xD800 && letter <= 0xF8FF) || (letter >= 0x2702 && letter <= 0x27B0) ||
           letter >= 0xFFF0;
}

class InputDelEmoji final : public Component {
public:
    void OnCreate() override {
        node->Get<Input>()->onLetter = {this, [](const std::string&, char32_t letter) {
                                            if (letter == 0xA0 || letter == 0x3000)
                                                return U' ';  // else a name could be all blank
                                            return IsRefused(letter) ? char32_t(0) : letter;
                                        }};
    }
};

// Runs of blanks become one, none stands in front.
std::string GetStrFields(const std::string& words) {
    std::string kept;
    for (char letter : words) {
        const bool blank = std::isspace(static_cast<unsigned char>(letter));
        if (!blank) {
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
        SwitchSaveBtn();
    }

private:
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
        std::string name = _input->Words();
        if (name.empty()) return;
        if (name.back() == ' ') name.pop_back();
        DataManager::Get<UserModule>().SetPlayerName(name);
        EnumEvent::Dispatch(EventDefine::PlayerNameChange);
        OnCloseClicked();
    }

    Part<Input> _input{this, "InputName"};
    Part<Node> _saveBtn{this, "SaveBtn"}, _grayBtn{this, "GrayBtn"};
};

const Registered<InputDelEmoji> InputDelEmojiClass("InputDelEmoji");
const Registered<NameView> NameViewClass("NameView");

}  // namespace
