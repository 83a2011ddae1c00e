/*
 * Shows the children of a column whose HomeIcon is open and hides the rest.
 */
#include "home/home_icon.h"

#include "engine/ui/button.h"
#include "home/home_view.h"

void ShowIcons(Ref<Node> column) {
    for (const Ref<Node>& child : column->Children()) {
        const Ref<HomeIcon> icon = child->Get<HomeIcon>();
        child->SetOn(icon && icon->IsOpen());
        if (!icon) continue;
        // Closed icons are wired too, so a later Judge can show them ready for use.
        child->Get<Button>()->onClick.Add({icon.Get(), [icon] {
                                               if (!HomeView::Instance->IsBusy()) icon->OnPress();
                                           }});
    }
}
