// Base class of the simple popups whose buttons only open a web page or another popup, or close it. They are rarely
// shown, so they are not cached.
#pragma once
#include "foundation/application_helper.h"
#include "ui/popups/ui_mgr.h"

class ShellPopup : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }

protected:
    void BindWebPage(const char* button, const char* page) {
        InitButton(button, [page] { ApplicationHelper::ShowWebPage(page); });
    }
    void BindPopup(const char* button, const char* view, PopType type) {
        InitButton(button, [view, type] { UIMgr::Instance->PopView(view, type, PopupStyle::Bounce); });
    }
    void BindClose(
        const char* button, void (*first)() = [] {}) {
        InitButton(button, [first] {
            first();
            UIMgr::Instance->CloseTopView(true);
        });
    }
};
