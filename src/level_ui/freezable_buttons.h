#pragma once
#include <initializer_list>

#include "engine/ui/button.h"
#include "tutorial/guide_define.h"

// For a popup's FreezeOperation and RecoverOperation. Guides keep the buttons enabled, since they lift them over the
// popup's mask.
inline void EnableButtonsUnlessGuided(const Node& view, std::initializer_list<const char*> paths, bool enable) {
    if (GuideDefine::IsGuideOpen && !enable) return;
    for (const char* path : paths) view.Find(path)->Get<Button>()->interactable = enable;
}
