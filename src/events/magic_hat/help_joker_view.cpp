// Help popup of the magic hat screen.
#include "engine/scene/registered.h"
#include "events/magic_hat/magic_hat_view.h"
#include "events/magic_hat/magic_popups.h"
#include "ui/popups/help_view_base.h"
#include "ui/popups/ui_mgr.h"

namespace {

class HelpJokerView final : public HelpViewBase {
public:
    void SetMagicHatView(Ref<MagicHatView> view) { _magicHatView = view; }
    void OnBeforeHideView() override {
        HelpViewBase::OnBeforeHideView();
        if (_magicHatView) _magicHatView->ShowFigures();
    }

private:
    const char* HelpAniName() const override { return "Ani_HelpJoker"; }

    Ref<MagicHatView> _magicHatView;
};

const Registered<HelpJokerView> HelpJokerViewClass("HelpJokerView");

}  // namespace

bool PopJokerHelp(Ref<MagicHatView> screen) {
    const auto popup = UIMgr::Instance->Open<HelpJokerView>("HelpJoker", PopType::Overlay, PopupStyle::None);
    if (popup) popup->SetMagicHatView(screen);
    return bool(popup);
}
