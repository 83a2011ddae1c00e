#include "home/wardrobe/role_clothes_conf.h"

#include "foundation/tables/config_mgr.h"
#include "foundation/tables/config_rows.h"

std::string RoleClothesConf::GetName() const {
    return "RoleClothesConf";
}

const RoleClothesConfBase& RoleClothesConf::Get(int outfit) const {
    static const RoleClothesConfBase otherwise;
    const auto* row = Find(outfit);
    return row ? *row : otherwise;
}

const RoleClothesConfBase& OutfitConf(int outfit) {
    return ConfigMgr::Get<RoleClothesConf>().Get(outfit);
}
