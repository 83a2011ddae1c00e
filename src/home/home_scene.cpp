// What the home's scene asks of its surroundings, and what of it is seen in levels.
#include "assets/res_mgr.h"
#include "foundation/app_life_cycle.h"
#include "foundation/cache.h"
#include "foundation/data_manager.h"
#include "home/area_module.h"
#include "home/home_view.h"
#include "home/room_loader.h"
#include "ui/ui_mgr.h"

namespace {

std::string WhatBackOpens() {
    return HomeView::Instance && HomeView::Instance->IsBusy() ? "" : "QuitGame";
}

void DimRoom() {
    const std::string key = "AreaBg/Dim" + DataManager::Get<AreaModule>().GetCurAreaName();
    if (!Picture::Exists(key + "Bg")) return;
    ResMgr::Instance->CreateBgSprte(key + "Bg");
    ResMgr::Instance->BgSprite().Prepare();
    Picture(key + "Awning").Prepare();
}

const AppHook Begin(AppPhase::EnterHome, 5, [] { UIMgr::Instance->EscapeViewName = WhatBackOpens; });
const AppHook Leave(AppPhase::LeaveHome, 30, DimRoom);
const AppHook Back(AppPhase::ToHome, 10, [] { Rooms::Instance().Current().LoadRoomBg(); });

}  // namespace
