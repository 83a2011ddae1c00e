#include "home/install.h"

#include "foundation/neighbours.h"
#include "foundation/saves/user_module.h"
#include "foundation/tables/config_mgr.h"
#include "home/main_loader.h"
#include "home/pages/home_view.h"
#include "home/wardrobe/role_clothes_conf.h"
#include "level/main_game.h"

namespace {

const RoleClothesConfBase& WornOutfit() {
    return OutfitConf(User().GetRoleIndex());
}

FlyTarget ShowLevelFlyTarget(MainGame& level, PropID item) {
    switch (item) {
        case PropID::Gold:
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
    AskNeighbours().makeMainLoader = [] { return std::make_unique<MainLoader>(); };
    AskNeighbours().roomNode = [](const std::string& key) {
        return MainLoader::Instance().CurRoomLoader().FindCacheNode(key);
    };
    AskNeighbours().getClothesName = [] { return WornOutfit().Clothes; };
    AskNeighbours().getRoleName = [] { return WornOutfit().Role; };
    AskNeighbours().removeShowLevelReady = [] {
        if (HomeView::Instance) HomeView::Instance->RemoveShowLevelReadyInMoveIn();
    };
    AskNeighbours().openLives = [] {
        if (HomeView::Instance) HomeView::Instance->OpenByTap({"MoreLives", PopType::Normal});
    };
    AskNeighbours().flightTarget = [](PropID item) -> FlyTarget {
        if (MainGame::Instance) return ShowLevelFlyTarget(*MainGame::Instance, item);
        return HomeView::Instance ? HomeView::Instance->FindFlyMainTarget(item) : FlyTarget();
    };
}
