// The settings page of the home.
#include "assets/dynamic_image.h"
#include "core/event_bus.h"
#include "core/platform_facts.h"
#include "core/string_util.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "foundation/application_helper.h"
#include "foundation/saves/setting_data.h"
#include "foundation/saves/user_module.h"
#include "ui/popups/ui_mgr.h"
#include "ui/widgets/on_off_bar.h"

namespace {

// OnStart fills the page from the settings and the user data and binds its buttons. After that,
// two events redraw the avatar, frame and name when they change.
class SettingView final : public Component {
public:
    void OnStart() override {
        SettingData& settings = Setting();
        _version->SetText("V:" + Platform().version);
        // The stored flag is shown before the listener is attached, so this first SetOnOff can't
        // reach SoundOnOff. Music follows the same order.
        _sound->SetOnOff(settings.SoundFlag);
        // The listener holds the address of the object behind Setting(), which therefore has to
        // outlive it.
        _sound->SetChangeListener({&settings, &SettingData::SoundOnOff});
        _music->SetOnOff(settings.MusicFlag);
        _music->SetChangeListener({&settings, &SettingData::MusicOnOff});
        BindPopup(_avatar, "AvatarView");
        BindPopup(_name, "NameView");
        BindPopup(_editName, "NameView");
        BindPopup(_language, "LanguageView");
        BindPopup(_about, "AboutUsView");
        _contact->onClick.Add(ApplicationHelper::ShowContactEmail);
        EnumEvent::Register(EventDefine::PlayerAvatarChange, {this, &SettingView::ChangePlayerAvatar});
        EnumEvent::Register(EventDefine::PlayerNameChange, {this, &SettingView::ChangePlayerName});
        // The events only report later changes, so the first pictures and the name are drawn by
        // hand.
        ChangePlayerAvatar();
        ChangePlayerName();
    }

    // Not called by the game
    static bool IsAllEnglishNumChar(std::string_view text) {
        return !text.empty() && std::ranges::all_of(text, [](unsigned char character) {
            return character < 128 && std::isalnum(character);
        });
    }

private:
    // The lambda keeps the pointer and not a copy of the text, so `view` has to outlive the
    // button. The string literals passed here do.
    static void BindPopup(Ref<Button> button, const char* view) {
        button->onClick.Add([view] { UIMgr::Instance->PopView(view, PopType::Normal, PopupStyle::Bounce); });
    }
    // Avatar and frame share one event and one atlas, so both are shown again whichever of them
    // changed.
    void ChangePlayerAvatar() {
        const UserModule& user = User();
        DynamicStringImage::Show(*_avatar->node, DynamicAtlasType::Avatar, "Avatar/" + user.GetPlayerAvatar());
        DynamicStringImage::Show(*_frame->node, DynamicAtlasType::Avatar, "Avatar/" + user.GetPlayerFrame());
    }
    void ChangePlayerName() {
        const std::string name = User().GetPlayerName();
        // Longer names get smaller letters: by the count of UTF8len, a name of 7 is shown at 60
        // and one of 8 at 50.
        _nameText->fields.size = StringUtil::UTF8len(name) < 8 ? 60 : 50;
        _nameText->SetText(name);
        // The placeholder sits below the text's node, so that node stays on even for an empty
        // name.
        _placeholder->SetOn(name.empty());
    }

    Part<Text> _version{this, "VersionText"}, _nameText{this, "PlayerEditorBg/NameTextBtn/Text"};
    Part<OnOffBar> _sound{this, "Sound/OnOff"}, _music{this, "Music/OnOff"};
    Part<Button> _avatar{this, "PlayerEditorBg/AvatorBtn"}, _name{this, "PlayerEditorBg/NameTextBtn"},
        _editName{this, "PlayerEditorBg/NameTextBtn/EditorNameBtn"}, _language{this, "PlayerEditorBg/ChooseLang"},
        _contact{this, "PlayerEditorBg/ContactUs"}, _about{this, "PlayerEditorBg/AboutUs"};
    Part<Image> _frame{this, "PlayerEditorBg/AvatorBtn/Frame"};
    Part<Node> _placeholder{this, "PlayerEditorBg/NameTextBtn/Text/Placeholder"};
};

const Registered<SettingView> SettingViewClass("SettingView");

}  // namespace
