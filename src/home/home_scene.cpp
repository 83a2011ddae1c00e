// The home's loading and release steps (see wiring.cpp), including the dimmed room behind a level.
#include "assets/res_mgr.h"
#include "home/install.h"
#include "home/main_loader.h"
#include "home/pages/main_view.h"
#include "home/room/area_module.h"
#include "home/room/area_task_ctrl.h"
#include "ui/popups/ui_mgr.h"

void SetHomeBackKey() {
    // Asked anew at each use. While the pager moves or loads, quitting is not offered; without a
    // pager it is.
    UIMgr::Instance->SetEscapeView([]() -> std::string {
        const Ref<MainView> pager = MainView::Instance;
        return pager && (pager->IsInMove() || pager->InLoading()) ? "" : "QuitGame";
    });
}

Routine DimRoomForLevel() {
    const std::string key = "AreaBg/Dim" + AreaProgress().GetCurAreaName();
    // A room without a dimmed picture is skipped, and nothing is loaded for it.
    if (!Picture::Exists(key + "Bg")) co_return;
    ResMgr::Instance->LoadBgTextureSyn(key + "Bg.bytes");
    Picture(key + "Awning").Prepare();
}

void PrepareLevelsReady() {
    UIMgr::Instance->TryPrepareView("LevelsReady");
}

Routine LoadCurrentRoom() {
    // Hands the loader's routine on, so the caller's wait lasts until the room's resources are
    // there.
    return MainLoader::Instance().WaitLoadRoomRes();
}

void LoadRoomBackground() {
    MainLoader::Instance().CurRoomLoader().RebackRoomAtlas();
}

void RecycleCurrentRoom() {
    MainLoader::Instance().CurRoomLoader().RecyleRoom();
}

void WatchAreaUnlocks() {
    AreaTaskCtrl::Instance().Init();
}

void PreloadWebps() {
    // Prepares the thumbnails ahead of use; ReleaseRoomThumbnails is the counterpart that lets
    // them go through the same controller.
    AreaTaskCtrl::Instance().PrepareThumbnail3();
}

void ReleaseRoomThumbnails() {
    AreaTaskCtrl::Instance().ReleaseThumbnail();
}
