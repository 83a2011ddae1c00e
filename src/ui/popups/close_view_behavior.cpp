// A popup that its "Quit" button also closes.
#include "engine/scene/registered.h"
#include "ui/popups/ui_mgr.h"

namespace {

class CloseViewBehavior final : public BaseView {
public:
    void StartInit() override {
        BaseView::StartInit();
        _quit->onClick.Add({this, &CloseViewBehavior::OnQuitClick});
    }

private:
    void OnQuitClick() {
        // True makes the manager click the top popup's "Close" button, so a Quit tap takes the
        // same path as a Close tap. A frozen popup drops the tap.
        if (!IsFreeze()) UIMgr::Instance->CloseTopView(true);
    }

    Part<Button> _quit{this, "Quit"};
};

const Registered<CloseViewBehavior> CloseViewBehaviorClass("CloseViewBehavior");

}  // namespace
