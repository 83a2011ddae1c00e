// Disables a popup's buttons while it is frozen (ignores input).
#pragma once
#include <initializer_list>

#include "engine/ui/button.h"
#include "tutorial/guide_define.h"

// Enables or disables a popup's buttons, for FreezeOperation and RecoverOperation. While tutorials are on, buttons are
// never disabled, since a tutorial may raise them above the popup's mask.
inline void EnableButtonsUnlessGuided(const Node& view, std::initializer_list<const char*> paths, bool enable) {
    if (GuideDefine::IsGuideOpen && !enable) return;
    for (const char* path : paths) view.Find(path)->Get<Button>()->interactable = enable;
}
