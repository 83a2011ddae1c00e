// What the home's scene asks of its surroundings.
#include "foundation/app_life_cycle.h"
#include "home/home_view.h"
#include "ui/ui_mgr.h"

namespace {

std::string WhatBackOpens() {
    return HomeView::Instance && HomeView::Instance->IsBusy() ? "" : "QuitGame";
}

const AppHook Begin(AppPhase::EnterHome, 5, [] { UIMgr::Instance->EscapeViewName = WhatBackOpens; });

}  // namespace
