// Configuration table of the girl's outfits.
#pragma once
#include "foundation/tables/config_base.h"

struct RoleClothesConfBase {
    enum { Free = 1, Shop, Activity };  // values of From
    int Id = 0;
    std::string Role = "RoleBase";  // the character rig
    std::string Clothes = "base";   // the rig's skin
    std::string Name;
    int Type = -1;     // the wardrobe list it appears in: 1 or 2
    int Quality = -1;  // the lower, the better
    std::string Icon = "attire_thumbnail_001";
    std::string AtlasIcon = "attire_bigpicture_001";
    int From = -1;  // Shop: for attire coins, Activity: from an event
    int Price = -1;
    int New = 0;
    int Hot = 0;
    std::string ActivityName;
};

class RoleClothesConf : public ConfigTable<int, RoleClothesConfBase> {
public:
    std::string GetName() const override;

    const RoleClothesConfBase& Get(int outfit) const;  // the default outfit for an unknown id
    std::string GetUIRole(int outfit) const { return Get(outfit).Role + "_UI"; }  // the wardrobe's rig
};

const RoleClothesConfBase& OutfitConf(int outfit);  // RoleClothesConf::Get on the loaded table
