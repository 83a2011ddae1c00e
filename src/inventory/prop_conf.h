// The item table: each item's type and icons, and the contents of gift boxes.
#pragma once
#include "foundation/prop_id.h"
#include "foundation/reward.h"
#include "foundation/tables/config_base.h"

enum class PropType { Normal = 1, Gift, Infinitelife, InfiniteProp, Gold, LimitTime, AttireCoins, GoldPass };

struct PropBase {
    PropID Id{};
    ::PropType PropType{};
    std::string Icon;
    std::string BigIcon;
    RewardList Params;  // of a gift box
};

class PropConf : public ConfigTable<PropID, PropBase> {
public:
    std::string GetName() const override;

    // For an unknown item these return Normal and "".
    PropType GetPropType(PropID id) const;
    std::string GetIconName(PropID id) const;
    std::string GetBigIconName(PropID id) const;
    RewardList GetParams(PropID id) const;  // what a gift box holds; empty for other items
};
