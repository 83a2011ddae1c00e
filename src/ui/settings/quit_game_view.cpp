// Popup that asks whether to quit the game.
#include "engine/scene/registered.h"
#include "ui/settings/shell_popup.h"

namespace {

class QuitGameView final : public ShellPopup {
public:
    void StartInit() override {
        BaseView::StartInit();
        InitButton("Quit", [] { ApplicationHelper::Quit(); });
    }
};

const Registered<QuitGameView> QuitGameViewClass("QuitGameView");

}  // namespace
