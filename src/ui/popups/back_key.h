// What the back key does when nothing else handles it: it closes the popup on top, or opens the scene's own.
#pragma once
#include <string>

#include "engine/base/delegate.h"
#include "ui/popups/escape_mgr.h"

class BackKey final : public IKeyEscapeEvent {
public:
    Delegate<std::string()> viewName;  // the popup that it opens when none is open, or ""
    bool OnEscapeClick() override;
};
