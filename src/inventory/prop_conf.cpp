#include "inventory/prop_conf.h"

#include "foundation/tables/config_rows.h"

std::string PropConf::GetName() const {
    return "Props";
}

PropType PropConf::GetPropType(PropID id) const {
    const PropBase* row = Find(id);
    return row ? row->PropType : PropType::Normal;
}

std::string PropConf::GetIconName(PropID id) const {
    const PropBase* row = Find(id);
    return row ? row->Icon : "";
}

std::string PropConf::GetBigIconName(PropID id) const {
    const PropBase* row = Find(id);
    return row ? row->BigIcon : "";
}

RewardList PropConf::GetParams(PropID id) const {
    const PropBase* row = Find(id);
    return row ? row->Params : RewardList();
}
