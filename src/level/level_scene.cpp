// Set-up for the level scene: the back key and loading the level file.
#include "board/game_type.h"
#include "foundation/cache.h"
#include "foundation/neighbours.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "level/install.h"
#include "level/run/game_data_mgr.h"
#include "ui/popups/ui_mgr.h"

namespace {

std::string WhatBackOpens() {
    const bool canLeave = (Cache.IsPlayTest || User().Level != 1) && GameTypeMgr::Instance().StateIsPlayGame();
    return canLeave ? "QuitLevel" : "";
}

}  // namespace

void InstallLevel() {
    Neighbours::isLevelReady = [] { return GameDataMgr::Instance().IsReady; };
}

void SetLevelBackKey() {
    UIMgr::Instance->SetEscapeView(WhatBackOpens);
}

void LoadNextLevelFile() {
    ConfigMgr::Instance().LoadCurLevelConf();
}
