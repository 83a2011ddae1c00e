/*
 * Fills in the hooks of Neighbours, through which other layers reach the home without including
 * its classes. InstallHome stores small functions that look up the loader, the page or the level
 * when they are called, so it can run before those exist. Reward flights go to the running level
 * if there is one, and otherwise to the home page.
 */
#include "home/install.h"

#include "assets/neighbours.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "home/main_loader.h"
#include "home/pages/home_view.h"
#include "home/wardrobe/role_clothes_conf.h"
#include "level/main_game.h"
#include "level_ui/neighbours.h"
#include "rewards/got_rewards_effect.h"
#include "rewards/neighbours.h"
#include "scenes/neighbours.h"
#include "ui/neighbours.h"

namespace {

const RoleClothesConfBase& WornOutfit() {
    return OutfitConf(User().GetRoleIndex());
}

FlyTarget ShowLevelFlyTarget(MainGame& level, PropID item) {
    switch (item) {
        case PropID::Gold:
            // The bar is switched on before its node is handed out, so the reward has something
            // visible to fly to.
            level.SetGoldBarActive(true);
            return level.GoldBarGo();
        case PropID::Life:
        case PropID::InfiniteLife:
            level.SetEnergyBarActive(true);
            return level.EnergyTF();
        default:
            return level.GetPropFlyTF(item);
    }
}

}  // namespace

void InstallHome() {
    Neighbours::makeMainLoader = [] { return std::make_unique<MainLoader>(); };
    Neighbours::roomNode = [](const std::string& key) {
        return MainLoader::Instance().CurRoomLoader().FindCacheNode(key);
    };
    Neighbours::getClothesName = [] { return WornOutfit().Clothes; };
    Neighbours::getRoleName = [] { return WornOutfit().Role; };
    Neighbours::removeShowLevelReady = [] {
        if (HomeView::Instance) HomeView::Instance->RemoveShowLevelReadyInMoveIn();
    };
    Neighbours::isHomeMoving = [] { return HomeView::Instance->IsMoving() || AreRewardsFlying(); };
    Neighbours::openLives = [] {
        if (HomeView::Instance) HomeView::Instance->OpenByTap({"MoreLives", PopType::Normal});
    };
    Neighbours::flightTarget = [](PropID item) -> FlyTarget {
        // The level is asked first, so during play rewards land in its own bars. With neither
        // level nor home page, the target is empty.
        if (MainGame::Instance) return ShowLevelFlyTarget(*MainGame::Instance, item);
        return HomeView::Instance ? HomeView::Instance->FindFlyMainTarget(item) : FlyTarget();
    };
}
