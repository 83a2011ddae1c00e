// The girl's outfits.
#pragma once
#include "foundation/tables/config_base.h"

struct RoleClothesConfBase {
    enum { Free = 1, Shop, Activity };  // From
    int Id = 0;
    std::string Role = "RoleBase";  // her skeleton
    std::string Clothes = "base";   // its skin
    std::string Name;
    int Type = -1;     // 1, 2: the list on which it stands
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

    const RoleClothesConfBase& Get(int outfit) const;  // for one that the table lacks: what she wears then
    std::string GetUIRole(int outfit) const { return Get(outfit).Role + "_UI"; }  // her figure in the wardrobe
};
