// The player's picture and the frame around it. Nothing counts until it is saved.
#include <span>

#include "core/event_bus.h"
#include "engine/assets/assets.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/ui/toggle.h"
#include "foundation/data_manager.h"
#include "foundation/player_avatar_helper.h"
#include "foundation/user_module.h"
#include "ui/base_view.h"

namespace {

std::string KeyOf(const std::string& name) {
    return "Avatar/" + name;
}

// Each of the two lists has a Choice that holds the current pick. Taps change the pick and its
// preview, and SaveAvatar alone writes the picks to the user module.
class AvatarView final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        // The cells must exist before Choose runs, because it looks through them for the toggle to
        // switch on.
        Fill(_avatar, PlayerAvatarHelper::AvatarPathList);
        Fill(_frame, PlayerAvatarHelper::FramePathList);
        InitButton("AvatarGaryBtn", [this] { ShowTab(true); });
        InitButton("FrameGaryBtn", [this] { ShowTab(false); });
        InitButton("SaveBtn", [this] { SaveAvatar(); });
    }

    void ReinvokeInOnEnable() override {
        BaseView::ReinvokeInOnEnable();
        const auto& user = DataManager::Get<UserModule>();
        // Starts again from the stored names, so a pick that was not saved is dropped here.
        Choose(_avatar, user.GetPlayerAvatar());
        Choose(_frame, user.GetPlayerFrame());
    }

private:
    // Preview and list are node paths, looked up from this view. The cells keep each name beside
    // its toggle, so a name can be turned back into its cell.
    struct Choice {
        const char *preview, *list;
        std::string chosen;
        std::vector<std::pair<std::string, Ref<Toggle>>> cells;
    };

    void Fill(Choice& choice, std::span<const char* const> names) {
        const Ref<Node> content = node->Find(choice.list)->Find("Viewport/Content");
        for (const std::string name : names) {
            const Ref<Node> cell = Assets::Make("PopView/AvatarItem", content);
            // The address tells which list is being filled, as both have the same type.
            if (&choice == &_avatar) {  // within the first frame
                const Ref<Node> face = cell->Find("Avatar");
                face->SetOn(true);
                face->Get<Image>()->SetPicture(KeyOf(name));
            } else {
                cell->Get<Image>()->SetPicture(KeyOf(name));
            }
            const Ref<Toggle> toggle = cell->Get<Toggle>();
            // Named after the list, so pictures and frames form separate groups.
            toggle->fields.group = choice.list;
            // The choice is captured by reference, which holds because both are members of this
            // view. The name is copied, since the loop variable ends with its round.
            toggle->onChange.Add({this, [this, &choice, name](bool on) {
                                      if (on) Choose(choice, name);
                                  }});
            choice.cells.push_back({name, toggle});
        }
    }

    // Serves taps as well as the stored state. A name that has no cell still gets its preview, but
    // no toggle is switched on.
    void Choose(Choice& choice, const std::string& name) {
        choice.chosen = name;
        node->Find(choice.preview)->Get<Image>()->SetPicture(KeyOf(name));
        for (const auto& [cell, toggle] : choice.cells) {
            if (cell == name) toggle->SetOn(true);
        }
    }

    void ShowTab(bool avatar) {
        // Shown along with the pictures are their own lit button and the grey one of the other
        // tab, the way across.
        for (const char* name : {"AvatarScroll", "AvatarBtn", "FrameGaryBtn"}) node->Find(name)->SetOn(avatar);
        for (const char* name : {"FrameScroll", "FrameBtn", "AvatarGaryBtn"}) node->Find(name)->SetOn(!avatar);
    }

    void SaveAvatar() {
        auto& user = DataManager::Get<UserModule>();
        user.AvatorPath = _avatar.chosen;
        user.FramePath = _frame.chosen;
        user.Save();
        // Sent after both fields are stored, so listeners that read the user module find the new
        // values.
        EnumEvent::Dispatch(EventDefine::PlayerAvatarChange);
        OnCloseClicked();
    }

    Choice _avatar{"MyAvatar", "AvatarScroll", "", {}}, _frame{"MyAvatar/MyFrame", "FrameScroll", "", {}};
};

const Registered<AvatarView> AvatarViewClass("AvatarView");

}  // namespace
