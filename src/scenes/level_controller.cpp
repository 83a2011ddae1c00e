#include "scenes/level_controller.h"

#include <array>

#include "assets/webp_async_loader.h"
#include "engine/base/log.h"
#include "foundation/neighbours.h"
#include "foundation/saves/data_manager.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "foundation/tables/level_conf.h"
#include "foundation/tables/level_conf_mgr.h"

namespace {

std::string GetTargetSpriteName() {
    const std::optional<GameType> mode = ConfigMgr::Instance().GetConfGameType();
    return mode ? "Common/" + ConfigMgr::GetTargetImageName(*mode) + ".bytes" : "";
}

}  // namespace

void LevelController::PrepareTargetSprite() {
    ConfigMgr::Instance().CheckAndLoadConf();
    const bool isPastLast = LevelConfMgr::IsLevelMax(DataManager::Get<UserModule>().Level);
    const std::string name = isPastLast && !AskNeighbours().joinedTreasureRound() ? "" : GetTargetSpriteName();
    if (name.empty()) return;
    WebpAsyncLoader::Instance().TryPrepare(name);
    LogDebug("PrepareTargetSprite + {}", name);
}

Picture LevelController::GetTargetSprite() {
    const std::string name = GetTargetSpriteName();
    return name.empty() ? Picture() : WebpAsyncLoader::Instance().GetOrWaitLoad(name);
}

void LevelController::ShowTarget(Image& target) {
    const std::optional<GameType> mode = ConfigMgr::Instance().GetConfGameType();
    target.SetPicture(GetTargetSprite());
    constexpr std::array Names = {"CleanAll", "SavePet", "Upwards", "ChaseBoss", "RotateMap"};  // by GameType
    for (size_t i = 0; i < Names.size(); i++) target.node->Find(Names[i])->SetOn(mode == GameType(i));
}
