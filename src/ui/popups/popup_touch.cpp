/*
 * Notes the ids of touches that begin while a popup or tip is open or the event system takes no
 * touches, so that later code can ask whom a touch belongs to.
 */
#include "ui/popups/popup_touch.h"

#include <algorithm>

#include "engine/platform/input.h"
#include "engine/scene/world.h"
#include "engine/ui/pointer.h"
#include "ui/popups/blank_click.h"
#include "ui/popups/ui_mgr.h"

namespace {

std::vector<int> PopupTouches;  // ids

// Before the popups see the touch, which may close them in the same frame.
void ClaimTouches() {
    for (const Touch& touch : GameInput().touches) {
        if (touch.phase != TouchPhase::Began) continue;
        // An id can come back with a new touch, so the old verdict is dropped before a new one is
        // made.
        std::erase(PopupTouches, touch.id);
        const bool hasPopup = UIMgr::Instance && UIMgr::Instance->HasPopView();
        if (hasPopup || BlankClick::IsAnyOpen() || !EventSystem::TakesTouches()) PopupTouches.push_back(touch.id);
    }
}
const FrameStep Claiming(FramePhase::Pointer, ClaimTouches);

}  // namespace

bool BelongsToPopup(const Touch& touch) {
    return std::ranges::find(PopupTouches, touch.id) != PopupTouches.end();
}
