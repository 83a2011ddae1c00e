#include "home/wardrobe/role_ui_controller.h"

#include "engine/scene/registered.h"
#include "foundation/saves/user_module.h"
#include "home/wardrobe/role_clothes_conf.h"

namespace {
const Registered<RoleUIController> RoleUIControllerClass("RoleUIController");
}

void RoleUIController::OnEnable() {
    Wear(User().GetRoleIndex());
}

void RoleUIController::Wear(int outfit) {
    _skins->Wear(OutfitConf(outfit).Clothes);
}

void RoleUIController::OnMoodComplete(const std::string& clip) {
    if (clip != RoleDefine::GirlActionDressStandupt) PlayIdleAni();
}
