#include "ui/popups/back_key.h"

#include "ui/input_block.h"
#include "ui/popups/ui_mgr.h"

bool BackKey::OnEscapeClick() {
    UIMgr& ui = *UIMgr::Instance;
    if (IsBlocked(Input::Buttons) || ui.IsStarting()) return true;
    if (const Ref<BaseView> top = ui.GetTopView()) {
        if (!top->IsFreeze() && top->IsAllowEscClick()) top->CloseViewOnIntercept();
    } else if (const std::string name = viewName(); !name.empty()) {
        ui.Open(name);
    }
    return true;
}
