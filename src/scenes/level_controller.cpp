#include "scenes/level_controller.h"

#include "assets/webp_async_loader.h"
#include "foundation/config_mgr.h"
#include "foundation/level_conf.h"

namespace {

std::string GetTargetSpriteName() {
    const auto level = ConfigMgr::Instance().LevelConf();
    return level ? "Common/" + ConfigMgr::GetTargetImageName(level->gameMold) + ".bytes" : "";
}

}  // namespace

void LevelController::PrepareTargetSprite() {
    const std::string name = GetTargetSpriteName();
    if (!name.empty()) WebpAsyncLoader::Instance().TryPrepare(name);
}

Picture LevelController::GetTargetSprite() {
    const std::string name = GetTargetSpriteName();
    return name.empty() ? Picture() : WebpAsyncLoader::Instance().GetOrWaitLoad(name);
}

void LevelController::ShowTarget(Image& target) {
    const auto level = ConfigMgr::Instance().LevelConf();
    target.SetPicture(GetTargetSprite());
    target.node->Find("SavePet")->SetOn(level && level->gameMold == GameType::SavePet);
    target.node->Find("CleanAll")->SetOn(level && level->gameMold == GameType::CleanAll);
}
