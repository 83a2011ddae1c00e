// What the home's scene asks of its surroundings, and what of it is seen in levels.
#include "assets/res_mgr.h"
#include "assets/webp_async_loader.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "home/area_conf.h"
#include "home/area_module.h"
#include "home/home_view.h"
#include "home/install.h"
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

// The list of rooms opens at the player's own one.
std::vector<std::string> RoomsInSight() {
    auto& area = DataManager::Get<AreaModule>();
    std::vector<std::string> pictures;
    for (int id = area.Id - 1; id <= area.Id + 1; id++) {
        const AreaBaseConf* room = ConfigMgr::Get<AreaConf>().Find(id);
        if (!room) continue;
        const bool isDone = id < area.Id || (id == area.Id && area.IsFinish());
        pictures.push_back("AreaSmall/" + (isDone ? room->SmallImage : room->EmtpySmall) + ".bytes");
    }
    return pictures;
}

}  // namespace

void SetHomeBackKey() {
    UIMgr::Instance->EscapeViewName = WhatBackOpens;
}

void DimRoomForLevel() {
    DimRoom();
}

void PrepareLevelsReady() {
    UIMgr::Instance->TryPrepareView("LevelsReady");
}

void LoadRoomBackground() {
    Rooms::Instance().Current().LoadRoomBg();
}

void PrepareRoomThumbnails() {
    for (const std::string& picture : RoomsInSight()) WebpAsyncLoader::Instance().TryPrepare(picture);
}

void ReleaseRoomThumbnails() {
    for (const std::string& picture : RoomsInSight()) WebpAsyncLoader::Instance().ReleaseSprite(picture);
}
