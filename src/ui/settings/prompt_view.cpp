// Popup that asks the player to accept the terms of use and the privacy policy. Only its button closes it.
#include "engine/scene/registered.h"
#include "foundation/saves/user_module.h"
#include "ui/settings/shell_popup.h"

namespace {

class PromptView final : public ShellPopup {
public:
    bool IsAllowBlankClick() const override { return false; }
    bool IsAllowEscClick() const override { return false; }
    void StartInit() override {
        BaseView::StartInit();
        BindWebPage("TeamOfUse/Text", "/TermsOfUse.html");
        BindWebPage("PrivacyPolicy/Text", "/PrivacyPolicy.html");
        InitButton("Button", [this] { OnCloseClicked(); });
    }
    void OnCloseClicked() override {
        ShellPopup::OnCloseClicked();
        User().SetIsAcceptPrompt(true);
    }
    // The task queue releases this block once the home slides back in. An open popup prevents that, so don't block
    // then.
    void HideEndCallBack() override {
        if (UIMgr::ViewCount() == 0) UIMgr::Instance->SetTouchEnable(false, 3);
    }
};

const Registered<PromptView> PromptViewClass("PromptView");

}  // namespace
