// Popup for choosing the player's avatar and its frame. Changes apply only on Save.
#include <span>

#include "assets/dynamic_image.h"
#include "core/event_bus.h"
#include "engine/assets/assets.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/ui/toggle.h"
#include "foundation/player_avatar_helper.h"
#include "foundation/saves/user_module.h"
#include "ui/popups/base_view.h"

namespace {

using PlayerAvatarHelper::AvatarPathList, PlayerAvatarHelper::FramePathList;

void ShowAvatar(Node& image, const std::string& name) {
    DynamicStringImage::Show(image, DynamicAtlasType::Avatar, "Avatar/" + name);
}

class AvatarItem final : public Component {
public:
    void SetAvatar(const std::string& name) {
        ShowAvatar(*_avatarImg->node, name);
        _avatarImg->node->SetOn(true);
    }
    void SetFrame(const std::string& name) { ShowAvatar(*_frameImg->node, name); }

private:
    Part<Image> _frameImg{this, ""}, _avatarImg{this, "Avatar"};
};

class AvatarView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }

    void StartInit() override {
        BaseView::StartInit();
        const auto& user = User();
        InitScroll(_avatar, AvatarPathList, user.GetPlayerAvatar());
        InitScroll(_frame, FramePathList, user.GetPlayerFrame());
        InitButton("AvatarGaryBtn", [this] { ShowScroll(true); });
        InitButton("FrameGaryBtn", [this] { ShowScroll(false); });
        InitButton("SaveBtn", [this] { SaveAvatar(); });
    }

private:
    struct Choice {
        const char *preview, *list;
        std::string chosen;
    };

    // A saved name that is not in the list selects nothing; the preview then shows the first entry.
    void InitScroll(Choice& choice, std::span<const char* const> names, const std::string& saved) {
        Choose(choice, names[0]);
        const Ref<Node> content = node->Find(choice.list)->Find("Viewport/Content");
        for (const std::string name : names) {
            const Ref<AvatarItem> cell = Assets::Make("PopView/AvatarItem", content)->Get<AvatarItem>();
            const bool isAvatar = &choice == &_avatar;
            cell->SetFrame(isAvatar ? FramePathList[0] : name);
            if (isAvatar) cell->SetAvatar(name);
            const Ref<Toggle> toggle = cell->node->Get<Toggle>();
            toggle->fields.group = choice.list;
            toggle->onChange.Add({this, [this, &choice, name](bool on) {
                                      if (on) Choose(choice, name);
                                  }});
            if (name == saved) toggle->SetOn(true);
        }
    }

    void Choose(Choice& choice, const std::string& name) {
        choice.chosen = name;
        ShowAvatar(*node->Find(choice.preview), name);
    }

    void ShowScroll(bool avatar) {
        for (const char* name : {"AvatarScroll", "AvatarBtn", "FrameGaryBtn"}) node->Find(name)->SetOn(avatar);
        for (const char* name : {"FrameScroll", "FrameBtn", "AvatarGaryBtn"}) node->Find(name)->SetOn(!avatar);
    }

    void SaveAvatar() {
        auto& user = User();
        user.SetPlayerAvatar(_avatar.chosen);
        user.SetPlayerFrame(_frame.chosen);
        EnumEvent::Dispatch(EventDefine::PlayerAvatarChange);
        OnCloseClicked();
    }

    Choice _avatar{"MyAvatar", "AvatarScroll", ""}, _frame{"MyAvatar/MyFrame", "FrameScroll", ""};
};

const Registered<AvatarItem> AvatarItemClass("AvatarItem");
const Registered<AvatarView> AvatarViewClass("AvatarView");

}  // namespace
