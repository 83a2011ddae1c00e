// What a level's scene asks of its surroundings.
#include "board/game_type.h"
#include "foundation/cache.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "foundation/user_module.h"
#include "level/install.h"
#include "ui/ui_mgr.h"

namespace {

std::string WhatBackOpens() {
    const bool canLeave =
        (Cache.IsPlayTest || DataManager::Get<UserModule>().Level != 1) && GameTypeMgr::Instance().StateIsPlayGame();
    return canLeave ? "QuitLevel" : "";
}

}  // namespace

void SetLevelBackKey() {
    UIMgr::Instance->EscapeViewName = WhatBackOpens;
}

void LoadNextLevelFile() {
    ConfigMgr::Instance().LoadCurLevelConf();
}
