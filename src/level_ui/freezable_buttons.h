// Disables a popup's buttons while a tap on them shouldn't count.
#pragma once
#include <initializer_list>

#include "engine/ui/button.h"
#include "tutorial/guide_main_data.h"

// How long a button ignores taps after it is fully shown, if they may have been meant for what stood there before.
constexpr double StrayTapSeconds = 0.5;

// Enables or disables a popup's buttons, for FreezeOperation and RecoverOperation. They aren't disabled under a
// tutorial's overlay, which may have raised one of them above itself.
inline void EnableButtonsUnlessGuided(const Node& view, std::initializer_list<const char*> paths, bool enable) {
    if (GuideMainData::IsHaveGuide && !enable) return;
    for (const char* path : paths) view.Find(path)->Get<Button>()->interactable = enable;
}
